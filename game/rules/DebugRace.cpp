#include "game/rules/DebugRace.h"

#include <algorithm>

#include "engine/core/TextTools.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceGenerators.h"

namespace Game {

FIELDS(DebugRaceMember, Enabled, BotId, MemberType, LaneNum, TimeOffset, ParametersDifference, WeightDifferece,
       (Replay, EmptyText()), IsGhost)
FIELDS(DebugRaceData, trackId, trafficVariant, obstacleVariant, botParametersTrigger, raceType, goal, jammerChargeSpeed,
       raceStartType, timesOfDayType, members)

DebugRaceData DefaultDebugRace() {
    DebugRaceData setup;
    setup.members.push_back({.BotId = "player", .MemberType = RaceMemberType::Player, .LaneNum = "lane_1"});
    for (const char* number : {"1", "2", "3"}) {
        std::string lane = "lane_" + std::to_string(setup.members.size() + 1);
        setup.members.push_back({.BotId = std::string("bot1_") + number, .LaneNum = lane});
    }
    return setup;
}

static RaceGoal GoalOf(const DebugRaceData& setup) {
    return RaceGenerators::GenerateRaceGoal(Split(Trim(setup.goal), ','));
}

// What stands behind its name, as the race reads it when it counts.
static bool HasNumbers(const RaceGoal& goal) {
    using enum RaceGoalType;
    if (goal.Type == FinishFirst || goal.Type == Parrot) return true;
    try {
        if (goal.Type == CheckpointsDynamic || goal.Type == DriftPoints) goal.GetParameterAsInt(0);
        return goal.GetParameterAsFloat(goal.Type == CheckpointsDynamic ? 1 : 0) >= 0;  // one that is missing is -1
    } catch (const FormatError&) {
        return false;
    }
}

std::string WhatIsWrong(const DebugRaceData& setup) {
    auto& members = setup.members;
    auto isPlayer = [](auto& member) { return member.MemberType == RaceMemberType::Player; };
    if (members.empty() || !isPlayer(members[0]) || !members[0].Enabled ||
        std::ranges::count_if(members, isPlayer) != 1)
        return "debug_race_needs_player";
    auto isUnknown = [&](auto& member) { return !isPlayer(member) && !ConfigurationsExtensions::GetBot(member.BotId); };
    if (std::ranges::any_of(members, isUnknown)) return "debug_race_unknown_bot";
    bool hasGoal = setup.raceType == RaceType::Regular || setup.raceType == RaceType::Drag;
    if (hasGoal && !HasNumbers(GoalOf(setup))) return "debug_race_needs_number";
    // Its checkpoints are what the first rival leaves behind.
    bool isAlone = std::ranges::count_if(members, &DebugRaceMember::Enabled) == 1;
    if (isAlone && GoalOf(setup).Type == RaceGoalType::CheckpointsDynamic) return "debug_race_needs_rival";
    return "";
}

static void SetMembers(RaceData& race, const DebugRaceData& setup) {
    for (int i = setup.members.Count() - 1; i >= 0; --i) {
        const DebugRaceMember& wanted = setup.members[i];
        RaceMember& member = *race.Members[i];
        if (!wanted.Enabled) {
            race.Members.erase(race.Members.begin() + i);
            continue;
        }
        member.TrajectoryId = wanted.LaneNum;
        member.TimeOffset = wanted.TimeOffset;
        member.Replay = wanted.Replay;
        member.IsGhost = wanted.IsGhost;
        // The race tells its cars apart by this, and two members may be the same bot.
        if (wanted.MemberType == RaceMemberType::Bot) member.CarData->Id += "_" + std::to_string(i);
    }
}

// What the type asks for goes before what was set by hand.
static void ApplyType(RaceData& race) {
    if (race.Type == RaceType::Drag) {
        race.StartMinigame = true;
        race.StartType = RaceStartType::Standing;
        race.Track->TrafficSet = "";
        for (auto& member : race.Members) member->TimeOffset = 0;
    }
    if (race.Type == RaceType::Drift) {
        race.Goal = {.Type = RaceGoalType::DriftPoints};
        race.Goal.AddParameter(0, 300);
    }
}

Ptr<RaceData> BuildDebugRace(const DebugRaceData& setup, const Ptr<CarData>& player) {
    List<std::string> bots;
    for (auto& member : setup.members)
        if (member.MemberType == RaceMemberType::Bot) bots.push_back(member.BotId);
    Ptr<RaceData> race = RaceGenerators::GenerateDebugRace(setup.trackId, player, bots);
    SetMembers(*race, setup);
    race->StartType = setup.raceStartType;
    race->Goal = GoalOf(setup);
    TrackData& track = *race->Track;
    track.CheckpointSet = RaceGenerators::CheckpointsOf(race->Goal);
    track.TimesOfDay = setup.timesOfDayType;
    track.TrafficSet = setup.trafficVariant;
    track.ObstaclesSet = setup.obstacleVariant;
    track.BotParametersTrigger = setup.botParametersTrigger;
    track.JammerChargeSpeed = ParseFloatOr(setup.jammerChargeSpeed, 0);
    track.Jammer = track.JammerChargeSpeed > 0;
    race->Type = setup.raceType;
    ApplyType(*race);
    for (auto& bot : race->BotMembers()) bot->Parameters = New<RaceMemberParameters>(*player);
    return race;
}

}  // namespace Game
