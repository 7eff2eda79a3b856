#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of leagues, tournaments, championships, seasons, series and the prizes of their ladders.
namespace Game {

using namespace Engine;

struct LeagueConfig {
    int index = 0;
    int ratingMin = 0;  // league points at which it starts
    std::string name;   // text key
    int ratingWin = 0, ratingLoose = 0;
    int silverWin = 0;
    int useXpWin = 0, carXPwin = 0;  // car experience that lists promise: a race brings 1
    // Ranges of the rivals, as in CarConfig.
    List<int> enginePower, nitroPower, maxSpeed, nitroTimeMax;
    List<float> mass, traction, gearbox, control, nitroGeneration;
    List<int> trackTimeLimit;    // of time trials: percent of the track's, at the league's first and last point
    std::string prizeForUnlock;  // without effect, like the next two lines
    List<std::string> raceTypes, unlockedCars;
    int carXPloose = 0;
    TYPE(LeagueConfig)
};

struct TournamentConfig {
    int id = 0;
    int day = 0;       // of the rotation
    std::string name;  // text key
    std::string raceType;
    List<std::string> carClass, carRarity, carModels, partRarity, partBrands;  // who may enter; empty = any
    int cogMin = 0, cogMax = 0;
    int userLevel = 0;
    int looseMax = 0;
    List<int> prizeSilver, prizeCardsAmount;
    std::string restartPrice;  // resource text
    // Ranges of the rivals, as in CarConfig.
    List<int> enginePower, nitroPower, maxSpeed, nitroTimeMax;
    List<float> mass, traction, gearbox, control, nitroGeneration;
    TYPE(TournamentConfig)
};

struct ChampionshipConfig {
    int id = 0;
    int slot = 0;
    int day = 0;  // of the rotation; 0 or less = every day
    std::string img, title, titleRaceType;
    std::string titleCarRarity, titleCarClass;                                 // without effect
    List<std::string> carClass, carRarity, partRarity, partBrands, carModels;  // who may enter; empty = any
    int cogMin = 0, cogMax = 0;
    std::string raceType;
    std::string track;
    List<std::string> trafficSet, obstaclesSet;
    int startType = 0;
    std::string playerTrajectory;  // lane
    float startTime = 0;
    float parTime = 0;         // of a clean run, carried over to a rating of 200, seconds
    int daytime = 0;           // without effect
    List<std::string> police;  // without effect
    // Resource texts by final place.
    List<std::string> prize_top1, prize_top10, prize_top25, prize_top100, prize_top500, prize_top1000;
    TYPE(ChampionshipConfig)
};

struct SeasonRewardsConfig {
    std::string id;  // kind of leaderboard
    // Resource texts by final place.
    List<std::string> prize_top1, prize_top2, prize_top3, prize_top10, prize_top50, prize_top100;
    List<std::string> prize_top250, prize_top500, prize_top1000;
    TYPE(SeasonRewardsConfig)
};

// After three and four wins in a row street races have no traffic that holds rivals up: rows 4 and 5 give them less
// power.
struct SeriesBotsConfig {
    int id = 0;                          // wins in a row, and 1
    List<float> rival1, rival2, rival3;  // by what from and to: nitro, grip, power, time for a gear, weight
    TYPE(SeriesBotsConfig)
};

struct SeriesMissionsConfig {  // without effect, like the next one
    int chapter = 0;
    int n = 0;                                                                   // within the chapter
    std::string racePrize, timestrialPrize, dragPrize, driftPrize, donutsPrize;  // resource texts
    TYPE(SeriesMissionsConfig)
};

struct SeriesPrizePoolConfig {
    int index = 0;
    std::string prize;
    TYPE(SeriesPrizePoolConfig)
};

struct PathToGloryConfig {
    int points = 0;  // league points of the step
    std::string prize;
    TYPE(PathToGloryConfig)
};

struct LuckyCarsConfig {
    std::string car;           // its blueprint
    int n = 0, duration = 0;   // without effect
    List<std::string> prizes;  // in the order in which they are paid
    TYPE(LuckyCarsConfig)
};

}  // namespace Game
