#pragma once

#include <string>

#include "game/data/DataEnums.h"

// Configuration of tracks, traffic, rivals and the single races.
namespace Game {

using namespace Engine;

struct TrackConfig {
    std::string id;
    std::string scene;
    std::string road;
    int race = 0, ghostrun = 0, timestrial = 0, drag = 0, dragnrace = 0,
        drift = 0;      // place in each kind; 0 = not in it
    float maxTime = 0;  // of time trials, seconds
    int driftPoints = 0;
    std::string picSmall, picBig;  // without effect, like all below
    float minTime = 0;
    int leftTurns = 0, rightTurns = 0;
    TYPE(TrackConfig)
};

struct TrafficConfig {
    std::string id;
    std::string prefab;
    TYPE(TrafficConfig)
};

struct BotConfig {
    std::string id;
    std::string name;      // nickname
    std::string icon;      // avatar
    std::string filename;  // of its car, below "Configs/Bots"
    TYPE(BotConfig)
};

struct RaceModeConfig {
    std::string id;
    std::string desc;  // text key
    std::string icon, infoGraphics;
    TYPE(RaceModeConfig)
};

struct DonutsConfig {
    int id = 0;
    std::string type;
    int nDonut = 0;         // to win
    float sectorSpeed = 0;  // of the green range's swing: one there and back takes 8 s at 1
    TYPE(DonutsConfig)
};

struct TestDriveConfig {
    static constexpr int STARS = 5;  // of every car that is lent
    int nWin = 0;                    // wins needed
    std::string car;
    std::string prizeImg;
    List<std::string> prize;
    std::string importantPrize;
    TYPE(TestDriveConfig)
};

struct ChallengeConfig {
    int id = 0;
    int day = 0;                // of the rotation
    std::string challengeType;  // "donuts:5", "eight:5": so many of them; "startstop:3": within so many seconds
    List<std::string> prize;    // "crate_" and a kind of crate, or a resource id, a colon and an amount
    TYPE(ChallengeConfig)
};

struct RivalConfig {
    std::string botId;
    std::string trajectoryName;
    float startTime = 0;
    std::string replay;
    List<float> parameters;
};

struct CareerConfig {  // a scripted race
    int number = 0;
    std::string title, text;
    std::string icon;                      // without effect: rivals have their own
    float startTime = 0;                   // of the player
    std::string rival1, rival1Trajectory;  // bot id (none: no rival) and lane
    List<float> rival1Params;
    float rival1Start = 0;
    std::string rival1Replay;
    std::string rival2, rival2Trajectory;
    List<float> rival2Params;
    float rival2Start = 0;
    std::string rival2Replay;
    std::string rival3, rival3Trajectory;
    List<float> rival3Params;
    float rival3Start = 0;
    std::string rival3Replay;
    std::string trackId;
    TimesOfDayTypes timesOfDay = TimesOfDayTypes::Day;
    List<std::string> trafficSet, obstaclesSet;  // one of each is drawn
    List<std::string> police;                    // with a second entry, the speed at which the jammer charges
    std::string playerTrajectory;                // lane
    int startType = 0;                           // a RaceStartType
    List<std::string> goal;                      // a word and its parameters
    std::string goalText, img, isLimited;        // without effect, like all below
    int techDemand = 0, price = 0, winMoney = 0, winCarExp = 0, winPlayerExp = 0;
    List<std::string> loot;

    List<RivalConfig> GetAllRivalsConfig() const;
    TYPE(CareerConfig)
};

}  // namespace Game
