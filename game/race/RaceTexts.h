#pragma once

#include "game/rules/RaceData.h"

// What players read about a race and its goal.
namespace Game::ConvertUtils {

std::string GetRaceTip(bool hasNitro = true);              // one by chance, for while the race loads
std::string ToLocalizationKind(RaceOrigin series);         // "" for what is no series
std::string ToLocalizationGoalType(const RaceGoal& goal);  // with the amount
std::string ToLocalizationGoal(const RaceData& race);      // who drives alone isn't asked to come first
std::string ToLocalizationBrakeGoal(float seconds);
std::string ToLocalizationDescription(RaceGoalType goal);  // "-" when there is none
std::string ToLocalizationProgressKey(RaceGoalType goal);  // a text key

// How the player came in behind the winner.
struct Defeat {
    float seconds = 0;  // later
    int hits = 0;
    int rating = 0, winnersRating = 0;  // of the cars
    bool canUpgrade = false;            // the player's, with what he has
    float nitroSeconds = 0;
    float startedLate = 0;  // seconds after the green light
    int stuckInGear = 0;    // its number, when the engine could give no more at the finish and there was a higher one
};
std::string WhyLost(const Defeat& defeat);  // what made most of it, and what helps

}  // namespace Game::ConvertUtils
