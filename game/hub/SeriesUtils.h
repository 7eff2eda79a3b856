#pragma once

#include "engine/core/DateTime.h"
#include "game/data/ProfileRaces.h"

// Rules of the race series.
namespace Game::SeriesUtils {

Engine::DateTime GetCurrentSeasonEndTime();  // the first daily reset that falls on a Sunday
void ResetSeriesDonutsLastID();
void CountWin(SeriesProgressData& series);
void Validate();  // repairs the player's series records; every car has one for its rewards

}  // namespace Game::SeriesUtils
