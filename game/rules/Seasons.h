#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/UserData.h"
#include "game/rules/RaceOrigin.h"

// Seasons, counted from 1, and what is listed or counted by them.
namespace Game {

namespace Seasons {

int GetSeasonNumber(DateTime date);  // of a UTC date; below 1 before the first season

// Ids of the leaderboards. Whoever uploads and whoever shows them makes them here.
std::string GetLeaguePointsTopId(int season);
std::string GetCarCogTopId(int season);  // the player's best car
std::string GetExperienceTopId(int season);
std::string GetChampionshipPointsAccTopId(int season);
std::string GetGarageCogTopId(int season);                                        // all cars together
std::string GetChampionshipDailyTopId(const std::string& id, DateTime dateTime);  // the reset that began its day

enum class TopState {
    Unknown,  // the game makes no such id, or not yet
    Open,     // runs, or has ended less than a season ago: an upload that got lost is sent again
    Over,     // is still read: its prizes wait for their players
};
TopState GetTopState(const std::string& id, DateTime now);  // in UTC

// Of the current season, in UTC. Logged unless it shall be silent.
DateTime GetSeasonStartTime(bool silence = false);
DateTime GetSeasonEndTime(bool silence = false);
TimeSpan GetSeasonTimeLeft();
float GetSeasonProgress();  // 0 to 1

}  // namespace Seasons

}  // namespace Game
