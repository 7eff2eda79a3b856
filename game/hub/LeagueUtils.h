#pragma once

#include "game/data/ConfigCompetition.h"

// Leagues by league points. None below the first one.
namespace Game::LeagueUtils {

Ptr<LeagueConfig> GetCurrentLeague();  // of the player
Ptr<LeagueConfig> GetLeague(int leagueRatingPoints);
Ptr<LeagueConfig> GetNextLeague(int leagueRatingPoints);  // the last league is its own next one

}  // namespace Game::LeagueUtils
