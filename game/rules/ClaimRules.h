#pragma once

#include <string>

#include "engine/core/Events.h"
#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"
#include "game/data/ResourceItem.h"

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

// The league that lists the car.
bool IsLeagueReached(const CarConfig& config);
std::string GetLeagueText(const CarConfig& config);  // for a car that he doesn't own

// Whoever has the money can buy any car, for the price of one blueprint of its rarity. What he buys are the blueprints
// that he lacks; then he claims it. False, with nothing changed, without the money.
ResourceItem GetPrice(const CarConfig& config);
bool BuyBlueprints(const CarConfig& config);
}  // namespace ClaimRules

}  // namespace Game
