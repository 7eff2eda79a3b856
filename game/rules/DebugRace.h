#pragma once

#include <string>

#include "game/rules/RaceData.h"

// A race that somebody who works on the game sets up by hand. It is stored as JSON, so it can be written by hand, too.
namespace Game {

struct DebugRaceMember {
    bool Enabled = true;
    std::string BotId;  // of its BotConfig; "player" for the player
    RaceMemberType MemberType = RaceMemberType::Bot;
    std::string LaneNum;             // "lane_1" to "lane_4"
    float TimeOffset = 0;            // start before the others, as a time on the centre line
    float ParametersDifference = 1;  // kept in the file; the race doesn't use them
    float WeightDifferece = 1;
    std::string Replay;  // none when empty
    bool IsGhost = false;
    TYPE(DebugRaceMember)
};

struct DebugRaceData {
    std::string trackId = "Road01";  // none of this name: the screen takes the first track
    std::string trafficVariant, obstacleVariant;
    bool botParametersTrigger = false;
    RaceType raceType = RaceType::Regular;
    std::string goal;  // "checkpoint,3,all_lanes": a keyword of RaceGenerators::GenerateRaceGoal and its parameters
    std::string jammerChargeSpeed;  // as typed; 0 for anything but a number
    RaceStartType raceStartType = RaceStartType::Standing;
    TimesOfDayTypes timesOfDayType = TimesOfDayTypes::Day;
    List<DebugRaceMember> members;  // the player first
    TYPE(DebugRaceData)
};

DebugRaceData DefaultDebugRace();  // against three rivals, each on a lane of its own

// What keeps this set-up from being a race, as a text key; empty when nothing does.
std::string WhatIsWrong(const DebugRaceData& setup);
Ptr<RaceData> BuildDebugRace(const DebugRaceData& setup, const Ptr<CarData>& player);

}  // namespace Game
