#pragma once

#include <string>

#include "engine/core/Events.h"

namespace Game {

// The process-wide event bus.
class EventManager : public Engine::EventDispatcher {
public:
    static EventManager& Instance();
    static void AddEventListener(const std::string& name, const Engine::EventHandler& listener) {
        Instance().AddListener(name, listener);
    }
    static void RemoveEventListener(const std::string& name, const Engine::EventHandler& listener) {
        Instance().RemoveListener(name, listener);
    }
    static void DispatchEvent(const Engine::Event& event) { Instance().Dispatch(event); }
    static void DispatchEvent(const std::string& name) { Instance().Dispatch(name); }
};

// Names of the events that carry nothing.
namespace EventTypeConstants {
inline constexpr const char* SAVE_GAME = "SAVE_GAME";
inline constexpr const char* QUESTS_UPDATED = "QUESTS_UPDATED";
inline constexpr const char* ACHIEVEMENT_UPDATED = "ACHIEVEMENT_UPDATED";
inline constexpr const char* ACHIEVEMENTS_UPDATED = "ACHIEVEMENTS_UPDATED";
inline constexpr const char* MARKET_REFRESHED = "MARKET_REFRESHED";
inline constexpr const char* BOOSTER_REFRESHED = "BOOSTER_REFRESHED";
inline constexpr const char* AVATAR_CHANGED = "AVATAR_CHANGED";
inline constexpr const char* NEW_DAY_STARTED = "NEW_DAY_STARTED";
inline constexpr const char* UPDATE_SEASON_OR_CHAMPIONSHIP = "UPDATE_SEASON_OR_CHAMPIONSHIP";
}  // namespace EventTypeConstants

}  // namespace Game
