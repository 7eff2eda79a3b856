#pragma once

#include <string>

#include "engine/core/Events.h"
#include "game/data/CarData.h"

namespace Game {

// A car was added to the player's own.
class ClaimCarEvent : public Event {
public:
    static constexpr const char* ID = "ClaimCar";
    explicit ClaimCarEvent(Ptr<Game::CarData> car) : Event(ID), CarData(std::move(car)) {}
    Ptr<Game::CarData> CarData;
};

namespace ClaimRules {
// Gives the player the car of that model, makes it the active one and takes the blueprints that it costs. None, with
// nothing changed, when he has it or lacks blueprints. Only the very first car is free.
Ptr<CarData> Claim(const std::string& model);
// A claimed car races from then on, even in the place of a better one. That one, while it is so; else none.
Ptr<CarData> GetBetterCarBefore();
}  // namespace ClaimRules

}  // namespace Game
