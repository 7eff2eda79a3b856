#pragma once

#include <string>

#include "engine/core/Events.h"
#include "engine/core/List.h"
#include "game/Game.h"

// What a race tells everybody.
namespace Game {

enum class RaceEventMessageType { Simple, Instant, Money, Counter };

// Something to read on the race's message strip.
class RaceMessageEvent : public Event {
public:
    static constexpr const char* ID = "RaceMessageEvent";
    RaceMessageEvent(RaceEventMessageType messageType, List<std::string> parameters)
        : Event(ID), messageType(messageType), parameters(std::move(parameters)) {}
    RaceEventMessageType messageType;
    List<std::string> parameters;
};

// Whether the player may drive.
class SetActiveInputEvent : public Event {
public:
    static constexpr const char* ID = "SetActiveInput";
    explicit SetActiveInputEvent(bool active) : Event(ID), Active(active) {}
    bool Active;
};

}  // namespace Game
