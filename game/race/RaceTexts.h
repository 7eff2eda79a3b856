#pragma once

#include "game/rules/CarHelp.h"

// What players read about a race and its goal.
namespace Game::RaceTexts {

std::string GetRaceTip();                                  // a random one, shown while a race of any kind loads
std::string ToLocalizationKind(RaceOrigin series);         // "" for what is no series
std::string ToLocalizationGoalType(const RaceGoal& goal);  // with the amount
std::string ToDriftScore(RaceGoalType goal, float score);  // "120 pts"
std::string ToLocalizationGoal(const RaceData& race);      // a brake race has one of its own
std::string ToLocalizationBrakeGoal(float seconds);
std::string ToChampionshipTime(float seconds);             // "61.250 s", as everywhere in championships
std::string ToTimeLeft(float seconds);                     // "00:45:50", where the seconds are what one reads
std::string ToLocalizationDescription(RaceGoalType goal);  // "-" when there is none
std::string ToLocalizationProgressKey(RaceGoalType goal);  // a text key

// What made most of a defeat, and what helps.
std::string WhyLost(const RaceFigures& race, CarHelp help);

}  // namespace Game::RaceTexts
