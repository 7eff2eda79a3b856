#pragma once

#include <map>
#include <string>

#include "engine/core/DateTime.h"
#include "game/data/CarData.h"
#include "game/data/ResourceItem.h"

// What the profile keeps about series, tournaments, championships, seasons and duels.
namespace Game {

using namespace Engine;

struct ChampionshipSaveData {
    DateTime start;
    float time = 0;   // of the last won run, seconds
    float best = 0;   // of the fastest one; 0 in older saves
    std::string car;  // that drove it, and the cards that it wore
    List<std::string> cards;
    TYPE(ChampionshipSaveData)
};

// What the player has in a season; game/rules/SeasonAccounts.cpp tells its rules.
struct SeasonAccountData {
    int Season = 0;
    std::map<std::string, int> Left;    // points with which he left it, or came to it if it runs, by their resource
    bool IsPaid = false;                // a prize of it was taken
    std::map<std::string, int> Values;  // its last ones that the backend hasn't got, by the board's rewards
    TYPE(SeasonAccountData)
};

struct SeasonRecordsData {
    int LastSeasonUpdated = 0;         // the one that runs; 0 before the first start
    List<SeasonAccountData> Accounts;  // of the last seasons, the one that he came to last at the end
    // Numbers of the seasons in which the player has an entry in each leaderboard.
    List<int> GarageCogSeasonParticipated;
    List<int> CarCogSeasonParticipated;
    List<int> LeaguePointsSeasonParticipated;
    List<int> ChampPointsSeasonParticipated;
    List<int> ExperienceSeasonParticipated;
    TYPE(SeasonRecordsData)
};

struct SeriesProgressData {
    int Wins = 0;
    int Chapter = 0;
    bool ResetWins = false;
    TYPE(SeriesProgressData)
};

// A race that has begun and isn't booked yet.
struct RaceUnderwayData {
    std::string Origin;  // name of its race origin; empty: there is none
    ResourceItem Paid;   // what it cost
    TYPE(RaceUnderwayData)
};

struct SeriesCarRewardData {
    std::string CarModel;
    List<int> ClaimedRewards;  // rank steps
    DateTime Started;
    int Rating = 0;  // stored; no rule reads it
    int FinishCounter = 0;
    TYPE(SeriesCarRewardData)
};

struct TuningData {
    std::string CarModel;
    int TuningPoints = 0;
    TYPE(TuningData)
};

struct TournamentData {
    bool IsStarted = false;
    bool NeedRestart = false;
    DateTime DateLastStarted;
    std::string TournamentID;
    List<std::string> UsedCars;
    std::map<std::string, List<std::string>> UsedUCards;  // by car id
    List<std::string> lastUCardsSet;
    int Progress = 0;  // races won in this run
    int Lose = 0;
    void Reset();  // for a new run; losses and the last set of cards stay
    TYPE(TournamentData)
};

struct PvpSlot {
    PvpSlotEnum slot = PvpSlotEnum::Slot01;
    Ptr<CarData> carData;
    std::string name;
    std::string playerID;
    std::string avatar;
    std::string flag;
    int level = 0;
    int pvp_points = 0;
    std::string raceType;
    ResourceItem rate;  // what is at stake
    TYPE(PvpSlot)
};

namespace DataModel {
struct DonutsData {
    DateTime Updated;
    List<std::string> CarsUsed;
    int Wins = 0;
    List<std::string> CurrentPrizes;
};
}  // namespace DataModel

}  // namespace Game
