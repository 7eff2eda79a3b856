#pragma once

#include "game/rules/RaceOrigin.h"

// Another try of a lost race: the wins of its series stay. For gold, or for a video that was seen to its end.
namespace Game::RaceRetry {

int GetPrice();               // gold
bool Buy(RaceOrigin series);  // false, with nothing changed, when the gold is short
void Give(RaceOrigin series);

}  // namespace Game::RaceRetry
