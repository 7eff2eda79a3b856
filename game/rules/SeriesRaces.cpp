#include <algorithm>
#include <map>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceLineUp.h"
#include "game/rules/SeriesUtils.h"

// The races of the six series. What changes with the wins in a row stands in tables, from no win on; the last row is
// also for all that follow.
namespace Game::RaceGenerators {

using namespace RaceLineUp;

namespace {

constexpr int PointsInLane = 20;

template <class Row, size_t Count>
const Row& At(const Row (&rows)[Count], int wins) {
    return rows[std::clamp<size_t>(static_cast<size_t>(std::max(wins, 0)), 0, Count - 1)];
}

int Wins(const RaceData& race) { return std::get<int>(race.MetaData); }

Ptr<RaceData> Begin(const Ptr<CarData>& player, RaceOrigin origin, bool autorace) {
    auto race = New<RaceData>();
    race->Members.push_back(RaceMember::Make(player, RaceMemberType::Player));
    race->Origin = origin;
    race->Track = GenerateTrackData(autorace ? GlobalData::Configurations->Tracks.front()->id : "", origin);
    race->MetaData = SeriesUtils::GetProgress(origin)->Wins;
    return race;
}

const TrackConfig& ConfigOf(const RaceData& race) {
    return *First(GlobalData::Configurations->Tracks, [&](auto& track) { return track.id == race.Track->Id; });
}

// The nearer the next league, the shorter. Whole seconds, as its text tells them: a win is never later than that.
float TimeLimit(const TrackConfig& track) {
    const List<int>& percent = LeagueUtils::GetCurrentLeague()->trackTimeLimit;
    const float progress = LeagueUtils::GetProgress(LeagueUtils::Rating());
    const float part = Lerp(static_cast<float>(percent[0]), static_cast<float>(percent[1]), progress) / 100;
    return static_cast<float>(RoundToInt(track.maxTime * part));
}

constexpr Grid StreetGrids[] = {
    {{Lane3, -0.0075f}, {{{Lane3, 0, {"lane_3_to_all_with_traffic_in_all_02"}}}}, "all_lanes_02"},
    {{Lane3},
     {{{Lane4, 0.0075f, {"lane_4_to_34_00", "lane_4_to_34_01"}},
       {Lane3, 0.015f, {"lane_3_to_34_00", "lane_3_to_34_01"}}}},
     "opposite_in_lanes_12"},
    {{Lane3},
     {{{Lane4, 0.0075f, {"lane_4_to_all_00", "lane_4_to_all_01"}},
       {Lane3, 0.015f, {"lane_3_to_all_with_traffic_in_all_02"}},
       {Lane4, 0.0225f, {"lane_4_to_all_with_traffic_in_all_02"}}}},
     "all_lanes_02"},
    {{Lane3},
     {{{Lane2, 0.0075f, {"lane_2_to_all_00"}},
       {Lane3, 0.015f, {"lane_3_to_34_00", "lane_3_to_34_01"}},
       {Lane2, 0.0225f, {"lane_2_to_all_01"}}}}},
    {{Lane4},
     {{{Lane3, 0.0075f, {"lane_3_to_34_01"}},
       {Lane4, 0.015f, {"lane_4_to_34_00", "lane_4_to_34_01"}},
       {Lane3, 0.0225f, {"lane_3_to_34_00"}}}}},
    {{Lane3},
     {{{Lane4, 0.0075f, {"lane_4_to_all_00", "lane_4_to_all_01"}},
       {Lane3, 0.015f, {"lane_3_to_all_00", "lane_3_to_all_01"}},
       {Lane4, 0.0225f, {"lane_4_to_all_00", "lane_4_to_all_01"}}}},
     "opposite_in_lanes_12"},
};

}  // namespace

Ptr<RaceData> GenerateRaceTimeTrials(const Ptr<CarData>& player, const Rivals&, bool autorace) {
    constexpr int Clocks = 6;
    struct Row {
        const char *traffic, *lane;
        int nitroLanes;
    };
    constexpr Row rows[] = {{"all_lanes_02", Lane3, 5}, {"all_lanes_00", Lane4, 3}, {"all_lanes_01", Lane3, 2},
                            {"all_lanes_02", Lane4, 1}, {"all_lanes_00", Lane3, 0}, {"all_lanes_01", Lane4, 0}};
    Ptr<RaceData> race = Begin(player, RaceOrigin::TimeTrials, autorace);
    const Row& row = At(rows, Wins(*race));
    race->StartType = RaceStartType::Moving;
    race->PlayerMember()->TrajectoryId = row.lane;
    race->Track->TrafficSet = row.traffic;
    race->Goal.Type = RaceGoalType::TimeLimit;
    race->Goal.AddParameter(0, TimeLimit(ConfigOf(*race)));
    race->prerenderSettings = "TimeLimit";
    GenerateNitroLanes(*race, row.nitroLanes, 1, PointsInLane);
    for (int i = 0; i < Clocks; ++i) race->BonusPrizes.push_back(New<RaceBonusPrize>(RaceBonusPrize::TIME, 1.f));
    GenerateChips(*race, 1);
    return race;
}

Ptr<RaceData> GenerateRaceCrowdRaces(const Ptr<CarData>& player, const Rivals& rivals, bool autorace) {
    constexpr int LastNitro = 4;
    Ptr<RaceData> race = Begin(player, RaceOrigin::CrowdRaces, autorace);
    int wins = Wins(*race);
    const Grid& grid = At(StreetGrids, wins);
    race->StartType = RaceStartType::Moving;
    race->Track->BotParametersTrigger = true;
    if (grid.Count() == 3) Add(*race, rivals, {0});
    if (grid.Count() >= 2) Add(*race, rivals, {1});
    Add(*race, rivals, {2});
    Apply(*race, grid);
    race->prerenderSettings = CrowdPicture(wins);
    if (wins <= LastNitro) GenerateNitroLanes(*race, 3, 1, PointsInLane);
    GenerateChips(*race, 1);
    return race;
}

Ptr<RaceData> GenerateGhostRun(const Ptr<CarData>& player, const Rivals& rivals, bool autorace) {
    constexpr float Ahead = 0.0001f;
    struct Row {
        const char* traffic;
        List<std::string> replays;
    };
    static const Row rows[] = {
        {"all_lanes_02", {"lane_3_to_all_02"}},
        {"opposite_in_lanes_12", {"lane_3_to_34_00", "lane_3_to_34_01"}},
        {"all_lanes_00", {"lane_3_to_all_with_traffic_in_all_00"}},
        {"all_lanes_00", {"lane_3_to_all_with_traffic_in_all_01"}},
        {"all_lanes_01",
         {"lane_3_to_all_00", "lane_3_to_all_01", "lane_3_to_all_with_traffic_in_all_00",
          "lane_3_to_all_with_traffic_in_all_01"}},
    };
    Ptr<RaceData> race = Begin(player, RaceOrigin::GhostRaces, autorace);
    const Row& row = At(rows, Wins(*race));
    Add(*race, rivals, {2});
    for (auto& member : race->Members) member->TrajectoryId = Lane3;
    RaceMember& ghost = *race->Members.back();
    ghost.IsGhost = true;
    ghost.TimeOffset = Ahead;
    ghost.Replay = Extensions::GetRandom(row.replays);
    race->Track->TrafficSet = row.traffic;
    race->prerenderSettings = "TimeTrials2";
    GenerateNitroLanes(*race, 3, 1, PointsInLane);
    GenerateChips(*race, 1);
    return race;
}

Ptr<RaceData> GenerateRaceDragRacers(const Ptr<CarData>& player, const Rivals& rivals, bool autorace) {
    Ptr<RaceData> race = Begin(player, RaceOrigin::DragRacers, autorace);
    int wins = Wins(*race);
    race->Type = RaceType::Drag;
    race->StartMinigame = true;
    if (wins >= 2)
        Add(*race, rivals, {0, 1, 2});
    else if (wins == 1)
        Add(*race, rivals, {2, 1});
    else
        Add(*race, rivals, {2});
    race->PlayerMember()->TrajectoryId = Lane3;
    List<std::string> lanes = wins >= 2 ? List<std::string>{Lane4, Lane(1), Lane2} : List<std::string>{Lane2, Lane(1)};
    List<Ptr<RaceMember>> bots = race->BotMembers();
    for (int i = 0; i < bots.Count(); ++i) bots[i]->TrajectoryId = lanes[i];
    DriveNitroStart(*race);
    race->prerenderSettings = DragPicture(*race);
    GenerateChips(*race, 1);
    return race;
}

Ptr<RaceData> GenerateRaceDriftTrains(const Ptr<CarData>& player, const Rivals& rivals, bool autorace) {
    using enum RaceGoalType;
    struct Row {
        RaceGoalType goal;
        float amount;  // of points: a fraction of what the track is good for
        const char* picture;
    };
    constexpr Row rows[] = {{DriftPoints, 0.3f, "2F"}, {DriftMetersContinuous, 10, "3F"},
                            {DriftZigZag, 5, "4F"},    {DriftMetersTotal, 50, "3F"},
                            {DriftPoints, 0.5f, "4F"}, {DriftMetersContinuous, 20, "3F"},
                            {DriftZigZag, 7, "4F"},    {DriftZigZag, 7, "2F"}};
    Ptr<RaceData> race = Begin(player, RaceOrigin::DriftTrains, autorace);
    int wins = Wins(*race);
    const Row& row = At(rows, wins);
    race->Type = RaceType::Drift;
    race->StartType = RaceStartType::Moving;
    race->PlayerMember()->TrajectoryId = Lane3;
    race->PlayerMember()->Parameters->NitroCoeff = 0;
    // All cars of the train drive alike, on one lane.
    for (auto& rival : rivals) {
        rival->Parameters = New<RaceMemberParameters>(*player);
        rival->Parameters->NitroCoeff = 0;
        rival->Replay = "drift_00";
        rival->TrajectoryId = Lane3;
    }
    List<float> offsets = wins >= 2   ? List<float>{0.024f, 0.016f, 0.0075f}
                          : wins == 1 ? List<float>{0.016f, 0.0075f}
                                      : List<float>{0.0075f};
    for (int i = 0; i < offsets.Count(); ++i) {
        Add(*race, rivals, {i});
        rivals[i]->TimeOffset = offsets[i];
    }
    race->Goal.Type = row.goal;
    float all = row.goal == DriftPoints ? static_cast<float>(ConfigOf(*race).driftPoints) : 1;
    race->Goal.AddParameter(0, static_cast<int>(all * row.amount));
    race->prerenderSettings = std::string("DriftTrains") + row.picture;
    GenerateChips(*race, 1);
    return race;
}

Ptr<RaceData> GenerateDragNRace(const Ptr<CarData>& player, const Rivals& rivals, bool autorace) {
    Ptr<RaceData> race = Begin(player, RaceOrigin::DragNRace, autorace);
    int wins = Wins(*race);
    race->Track->ObstaclesSet = "var1";
    if (wins >= 2) Add(*race, rivals, {0});
    if (wins >= 1) Add(*race, rivals, {1});
    Add(*race, rivals, {2});
    race->prerenderSettings = wins == 0 ? "DriftTrains2F" : wins == 1 ? "DriftTrains3F" : "DragNrace";
    if (wins == 0) {  // side by side
        int left = Extensions::GetRandom(List<int>{1, 2, 3});
        bool isPlayerRight = Random::Range(0, 100) <= 50;
        race->PlayerMember()->TrajectoryId = Lane(isPlayerRight ? left + 1 : left);
        rivals[2]->TrajectoryId = Lane(isPlayerRight ? left : left + 1);
        rivals[2]->TimeOffset = 0;
    } else
        SpreadOverLanes(*race);
    DriveLanes(*race);
    GenerateNitroLanes(*race, 1, 1, PointsInLane);
    GenerateChips(*race, 1);
    return race;
}

bool HasTraffic(RaceOrigin series) {
    if (series == RaceOrigin::CrowdRaces) return *At(StreetGrids, SeriesUtils::GetProgress(series)->Wins).traffic;
    return series == RaceOrigin::GhostRaces || series == RaceOrigin::TimeTrials;
}

Generator OfSeries(RaceOrigin series) {
    static const std::map<RaceOrigin, Generator> generators = {
        {RaceOrigin::CrowdRaces, GenerateRaceCrowdRaces}, {RaceOrigin::GhostRaces, GenerateGhostRun},
        {RaceOrigin::TimeTrials, GenerateRaceTimeTrials}, {RaceOrigin::DragRacers, GenerateRaceDragRacers},
        {RaceOrigin::DragNRace, GenerateDragNRace},       {RaceOrigin::DriftTrains, GenerateRaceDriftTrains}};
    return Extensions::Find(generators, series);
}

}  // namespace Game::RaceGenerators
