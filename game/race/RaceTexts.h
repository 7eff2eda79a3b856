#pragma once

#include "game/rules/RaceData.h"

// What players read about a race and its goal.
namespace Game::ConvertUtils {

std::string GetRaceTip();                                  // one by chance, for while the race loads
std::string ToLocalizationKind(RaceOrigin series);         // "" for what is no series
std::string ToLocalizationGoalType(const RaceGoal& goal);  // with the amount
std::string ToLocalizationBrakeGoal(float seconds);
std::string ToLocalizationDescription(RaceGoalType goal);  // "-" when there is none
std::string ToLocalizationProgressKey(RaceGoalType goal);  // a text key

}  // namespace Game::ConvertUtils
