#pragma once

#include "engine/core/Events.h"
#include "game/Game.h"

namespace Game {

// The player's car hit something: told to everybody, then on the car.
class PlayerCarDamageEvent : public Event {
public:
    static constexpr const char* ID = "PlayerCarDamage";
    explicit PlayerCarDamageEvent(float force) : Event(ID), Force(force) {}
    float Force;
};

}  // namespace Game
