#pragma once

#include "game/rules/RaceBooking.h"

namespace Game {

// What helps against a stronger car: what the player has, or else what crates bring. Whose car is at its best learns
// how to drive.
enum class CarHelp { NewParts, Upgrade, CardsForTheRace, None };

CarHelp HelpAfterDefeat(const RaceData& race, const RaceFigures& figures);
bool CanUpgradeActiveCar();                // with a card or a star that he has
bool CanUpgradeFor(const RaceData& race);  // so that it helps in such a race

}  // namespace Game
