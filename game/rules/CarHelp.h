#pragma once

#include "game/rules/RaceBooking.h"

namespace Game {

// What helps against a stronger car: what the player has, or else what crates bring. Whose car has the best cards
// learns how to drive, unless he has left a far better one in the garage.
enum class CarHelp { NewParts, Upgrade, CardsForTheRace, OtherCar, None };

CarHelp HelpAfterDefeat(const RaceData& race, const RaceFigures& figures);
// What a lost race's way to the garage goes by: silver for a skill of the car, or the blueprints of its next star.
bool CanUpgradeActiveCar();

}  // namespace Game
