#pragma once

#include "engine/core/Events.h"
#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

enum class AdsType { RewardedVideo, Interstitial };
ENUM(AdsType)
enum class AdsCallbackEventType {
    Complete,
    ErrorAdNotAvailable,
    ErrorPlayVideo,
    ErrorRequestFail,
    ErrorNativeException,
    ErrorUnknown,
    ErrorCache,
    Skip  // none was due
};
ENUM(AdsCallbackEventType)

// Asks for an ad. One AdsCallbackEvent answers, perhaps before the dispatch returns.
class AdsEvent : public Event {
public:
    static constexpr const char* ID = "Ads";
    explicit AdsEvent(Game::AdsType type) : Event(ID), AdsType(type) {}
    Game::AdsType AdsType;
};

class AdsCallbackEvent : public Event {
public:
    static constexpr const char* ID = "AdsCallback";
    AdsCallbackEvent(Game::AdsCallbackEventType result, Game::AdsType type)
        : Event(ID), AdsCallbackEventType(result), AdsType(type) {}
    Game::AdsCallbackEventType AdsCallbackEventType;
    Game::AdsType AdsType;
};

}  // namespace Game
