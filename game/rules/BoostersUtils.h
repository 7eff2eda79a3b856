#pragma once

#include <string>

#include "game/data/ProfileEconomy.h"

// Boosters: timed bonuses that the player buys. What they do is applied where the bonus arises.
namespace Game::BoostersUtils {

// Whether it works now: its time isn't over, and today's allowance isn't used up. Removes one whose time is over.
bool CheckActiveBooster(const std::string& id);

void DeleteBooster(const Ptr<BoosterData>& booster);
void DeleteBooster(const std::string& id);

}  // namespace Game::BoostersUtils
