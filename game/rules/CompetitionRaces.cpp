#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/RaceLineUp.h"
#include "game/rules/SeasonBoards.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

// Races against rivals of a tournament, of other players, and one against one.
namespace Game::RaceGenerators {

using namespace RaceLineUp;

namespace {

// How the crowd of a tournament starts.
constexpr Place SecondLane{Lane2, 0.0075f, {"lane_2_to_all_00", "lane_2_to_all_01"}};
constexpr Place ThirdLane{Lane3, 0.015f, {"lane_3_to_all_00", "lane_3_to_all_01"}};
constexpr Grid Crowd[] = {
    {{Lane3, -0.0075f}, {{{Lane3, 0, {"lane_3_to_all_with_traffic_in_all_00"}}}}, "all_lanes_00"},
    {{Lane3},
     {{{Lane4, 0.0075f, {"lane_4_to_34_00", "lane_4_to_34_01"}},
       {Lane3, 0.015f, {"lane_3_to_34_00", "lane_3_to_34_01"}}}},
     "opposite_in_lanes_12"},
    {{Lane3}, {{SecondLane, ThirdLane, {Lane2, 0.0225f, SecondLane.replays}}}, "cross_1"},
    {{Lane3},
     {{{Lane2, 0.007f, SecondLane.replays}, {Lane4, 0.009f, {"lane_4_to_all_00", "lane_4_to_all_01"}}, ThirdLane}},
     "cross_1"},
    {{Lane3},
     {{{Lane4, 0.0075f, {"lane_4_to_all_00", "lane_4_to_all_01"}},
       ThirdLane,
       {Lane4, 0.0225f, {"lane_4_to_all_00", "lane_4_to_all_01"}}}},
     "cross_1"},
};

const Grid& CrowdAt(int progress) {
    constexpr int Rows[] = {0, 1, 2, 3, 2, 3, 4};
    return Crowd[Rows[std::clamp(progress, 0, 6)]];
}

void AddFirst(RaceData& race, const Rivals& rivals, int progress) {
    for (int i = 0; i <= std::min(progress, 2); ++i) Add(race, rivals, {i});
}

void MakeDrag(RaceData& race, const Rivals& rivals, int progress) {
    race.Type = RaceType::Drag;
    race.StartMinigame = true;
    race.Track = GenerateTrackData("", RaceOrigin::DragRacers);
    race.PlayerMember()->TrajectoryId = Lane3;
    if (progress == 1)
        Add(race, rivals, {1, 0});
    else
        AddFirst(race, rivals, progress);
    List<std::string> lanes{Lane2, Lane(1), Lane4};
    List<Ptr<RaceMember>> bots = race.BotMembers();
    for (int i = 0; i < bots.Count(); ++i) bots[i]->TrajectoryId = lanes[i];
    DriveNitroStart(race);
    race.prerenderSettings = DragPicture(race);
}

void MakeCrowd(RaceData& race, const Rivals& rivals, int progress) {
    race.StartType = RaceStartType::Moving;
    race.Track = GenerateTrackData("", RaceOrigin::CrowdRaces);
    race.Track->BotParametersTrigger = true;
    AddFirst(race, rivals, progress);
    Apply(race, CrowdAt(progress));
    race.prerenderSettings = CrowdPicture(progress);
}

void MakeDragNRace(RaceData& race, const Rivals& rivals, int progress) {
    race.Track = GenerateTrackData("", RaceOrigin::DragNRace);
    race.Track->ObstaclesSet = "var1";
    AddFirst(race, rivals, progress);
    if (progress == 0) {  // a lane between them
        int lane = Random::Range(0, 2) + Extensions::GetRandom(List<int>{1, 3});
        race.PlayerMember()->TrajectoryId = Lane(lane);
        rivals[0]->TrajectoryId = Lane((lane + 1) % 4 + 1);
    } else
        SpreadOverLanes(race);
    DriveLanes(race);
    race.prerenderSettings = progress == 0 ? "DriftTrains2F" : progress == 1 ? "DriftTrains3F" : "DragNRace";
}

}  // namespace

// ------------------------------------------------------------------------------------------------------- tournament

Rivals GenerateTournamentRivals(const TournamentConfig& tournament, const CarData& player) {
    CarBuilding::ClearRivalsTempData(User());
    Rivals rivals;
    while (rivals.Count() < SeriesUtils::botsCount) rivals.push_back(SeriesUtils::GenerateRival(rivals));
    ProfileData& profile = Profile();
    int won = UserProfileExtensions::GetCurrentTournamentData(profile, "", 0)->Progress;
    float progress = static_cast<float>(won) / static_cast<float>(tournament.prizeSilver.Count());
    SeriesUtils::Tune(rivals, player, won, [&](auto& rival) { rival.ModifyByTournament(tournament, progress); });
    SeriesUtils::SortByCog(rivals);
    return rivals;
}

Ptr<RaceData> GenerateRace(const Ptr<TournamentConfig>& tournament, const TournamentData& state,
                           const Ptr<CarData>& player) {
    Rivals rivals = GenerateTournamentRivals(*tournament, *player);
    auto race = New<RaceData>();
    race->MetaData = tournament;
    race->Origin = RaceOrigin::Tournament;
    race->TitleKey = "tournament_title";
    race->DescriptionKey = "tournament_race_description";
    race->Members.push_back(RaceMember::Make(player, RaceMemberType::Player));
    if (tournament->raceType == "drag")
        MakeDrag(*race, rivals, state.Progress);
    else if (tournament->raceType == "race")
        MakeCrowd(*race, rivals, state.Progress);
    else if (tournament->raceType == "dragnrace")
        MakeDragNRace(*race, rivals, state.Progress);
    return race;
}

// -------------------------------------------------------------------------------------------------------------- PvP

namespace {

Ptr<RaceMember> MakeRival(const PvpSlot& slot) {
    auto car = New<CarData>(*slot.carData);
    Ptr<RaceMemberInfo> info = RaceMemberInfo::GenerateBot();
    const auto& levels = GlobalData::Configurations->Levels;
    auto level = First(levels, [&](auto& entry) { return entry.index == slot.level; });
    info->Flag = slot.flag;
    info->Nickname = slot.name;
    info->Experience = (level ? level : levels.back())->minExp;
    info->Rating = slot.pvp_points;
    info->UpgradeCards = PvpUtils::TakeCards(*car);
    auto rival = RaceMember::Make(car, RaceMemberType::Bot, info);
    rival->AvatarName = slot.avatar;
    return rival;
}

}  // namespace

Ptr<RaceData> GeneratePvpRace(const PvpSlot& slot, const Ptr<CarData>& player) {
    constexpr float GhostAhead = 0.0001f;
    auto race = New<RaceData>();
    auto own = RaceMember::Make(player, RaceMemberType::Player);
    own->Info->Rating = UserProfileExtensions::GetResource(User(), ResourceIdConstants::PVP_POINTS);
    auto rival = MakeRival(slot);
    race->Members = {own, rival};
    RaceOrigin kind = RaceKinds::Of(slot).origin;
    if (kind != RaceOrigin::GhostRaces && kind != RaceOrigin::DragRacers && kind != RaceOrigin::DragNRace) return race;

    race->Origin = RaceOrigin::PVP;
    race->Track = GenerateTrackData("", kind);
    own->TrajectoryId = Lane3;
    if (kind == RaceOrigin::GhostRaces) {
        rival->IsGhost = true;
        rival->TrajectoryId = Lane3;
        rival->TimeOffset = GhostAhead;
        rival->Replay = Extensions::GetRandom(List<std::string>{"lane_3_to_all_00", "lane_3_to_all_01"});
        race->prerenderSettings = "TimeTrials2";
    } else if (kind == RaceOrigin::DragRacers) {
        race->Type = RaceType::Drag;
        race->StartMinigame = true;
        rival->TrajectoryId = Lane2;
        DriveNitroStart(*race);
        race->prerenderSettings = DragPicture(*race);
    } else {
        own->TrajectoryId = Lane2;
        rival->TrajectoryId = Lane3;
        DriveLanes(*race);
        race->prerenderSettings = "DriftTrains2F";
    }
    return race;
}

// ------------------------------------------------------------------------------------------------------------- duel

Ptr<RaceMember> GenerateDuelRival() {
    List<std::string> bounds = ConfigurationsExtensions::GetConstantArray("raceRegularRivalStats");
    auto between = [&](int from) {
        return Random::Range(ParseFloatOr(bounds[from], 0), ParseFloatOr(bounds[from + 1], 0));
    };
    Ptr<BotConfig> bot = Extensions::GetRandom(GlobalData::Configurations->Bots);
    auto rival = RaceMember::Make(CarBuilding::ToCarData(*bot), RaceMemberType::Bot);
    rival->TrajectoryId = Lane3;
    rival->Replay = Extensions::GetRandom(List<std::string>{"lane_3_to_all_00", "lane_3_to_all_01"});
    rival->Parameters = New<RaceMemberParameters>(*SeasonBoards::BestCar(User()));
    RaceMemberParameters& p = *rival->Parameters;
    p.PowerCoeff = p.NitroCoeff = p.GripCoeff = p.GearboxCoeff = between(0);
    p.WeightCoeff = between(2);
    return rival;
}

Ptr<RaceData> GenerateDuelRace() {
    auto race = New<RaceData>();
    race->StartType = RaceStartType::Moving;
    race->Origin = RaceOrigin::Duel;
    race->Track = GenerateTrackData("", RaceOrigin::CrowdRaces);
    auto player = RaceMember::Make(SeasonBoards::BestCar(User()), RaceMemberType::Player);
    player->TrajectoryId = Lane2;
    race->Members = {player, GenerateDuelRival()};
    race->TitleKey = "duel_title";
    race->DescriptionKey = "duel_race_description";
    return race;
}

}  // namespace Game::RaceGenerators
