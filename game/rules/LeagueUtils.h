#pragma once

#include "game/data/ConfigCompetition.h"

// Leagues by league points. None below the first one.
namespace Game::LeagueUtils {

int Rating();                          // the player's league points
Ptr<LeagueConfig> GetCurrentLeague();  // of the player
Ptr<LeagueConfig> GetLeague(int leagueRatingPoints);
Ptr<LeagueConfig> GetLeagueByIndex(int index);
Ptr<LeagueConfig> GetNextLeague(int leagueRatingPoints);  // the last league is its own next one
float GetProgress(int leagueRatingPoints);                // towards the next league, 0 to 1; 1 in the last one

}  // namespace Game::LeagueUtils
