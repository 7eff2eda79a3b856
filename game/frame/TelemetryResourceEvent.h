#pragma once

#include "engine/core/Events.h"
#include "game/data/ProfileEconomy.h"

namespace Game {

// Tells the analytics what the player received.
class TelemetryResourceEvent : public Event {
public:
    static constexpr const char* ID = "TelemetryResourceEvent";
    explicit TelemetryResourceEvent(ResourceTelemetryData data) : Event(ID), Data(std::move(data)) {}
    const ResourceTelemetryData Data;
};

}  // namespace Game
