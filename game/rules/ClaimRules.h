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

// A car can be bought as soon as its league is reached: the player pays for the blueprints that he lacks, by their
// rarity, and then claims it.
bool IsLeagueReached(const CarConfig& config);
std::string GetLeagueName(const CarConfig& config);  // that brings it
ResourceItem GetPrice(const CarConfig& config);
// False, with nothing changed, without the money or the league, or when the price isn't the shown one any more: a new
// day makes thousands of silver of a lucky chip.
bool BuyBlueprints(const CarConfig& config, const ResourceItem& shownPrice);

// A claim, a competition, a quest or a look at its cards makes another car the active one, and the player goes on
// racing in it. This gives the one that he drove before; none, when that's the active one.
Ptr<CarData> GetCarBefore();
Ptr<CarData> GetBetterCarBefore();     // none, too, when that car is no better
void Drive(const std::string& model);  // he wants to: nothing leads back
void KeepActiveCar();                  // it's his from now on, unless he had a better one
}  // namespace ClaimRules

}  // namespace Game
