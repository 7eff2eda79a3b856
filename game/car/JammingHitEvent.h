#pragma once

#include "engine/core/Events.h"
#include "game/Game.h"

namespace Game {

// The jammer was charged to the full: it stops the player's car.
class JammingHitEvent : public Event {
public:
    static constexpr const char* ID = "JammingHit";
    JammingHitEvent() : Event(ID) {}
};

}  // namespace Game
