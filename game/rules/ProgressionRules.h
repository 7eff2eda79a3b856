#pragma once

#include "game/data/ConfigCars.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigProgression.h"
#include "game/data/ConfigRaces.h"
#include "game/data/UserData.h"

// What tasks ask and pay, and what races are worth, by the player's cars and league.
namespace Game::ProgressionRules {

Ptr<CarTechLevelsConfig> GetTechLevelConfig(const CarData& car);  // tier of its rating
Ptr<CarTechLevelsConfig> GetTechLevelConfig(int cog);
float GetTechLevelProgress(int cog);  // towards the next tier; 1 in the last one

int GetComplexity(const TimeTasksConfig& config);                // rating that the task asks for
int GetReward(const TimeTasksConfig& config);                    // amount that it pays
List<std::string> GetSlots(const TimeSlotsTasksConfig& config);  // a free slot ("") for each car that it takes
// Offers a task anew, to be done with the cars that the player has now.
void Restart(TimeTasksData& task, const TimeTasksConfig& config);
void Restart(TimeSlotsTasksData& task, const TimeSlotsTasksConfig& config);
int GetRatingWin(const LeagueConfig& league);  // league points, about a tenth up or down
int GetRatingLose(const LeagueConfig& league);
List<ResourceItem> GetPrizes(const ChallengeConfig& config);  // crates are those of the player's league

}  // namespace Game::ProgressionRules
