#include <gmock/gmock.h>

#include <cmath>
#include <set>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "game/car/TrafficData.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/race/TriggersData.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/DayRotation.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/TrackUtility.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"

using namespace Game;
using testing::ElementsAre;

namespace {

using Series = Ptr<RaceData> (*)(const Ptr<CarData>&, const RaceGenerators::Rivals&, bool);

// A new player of the shipped game with his first car.
class Generators : public testing::Test {
protected:
    Generators() {
        Loop::Reset();
        Random::Seed(11);
        GlobalData::LoadConfigurations(true);
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
        player = CarBuilding::ToCarData(*GlobalData::Configurations->Cars.front());
        User().Cars = {player};
        Profile().ActiveCarModel = player->Model;
    }
    ~Generators() override {
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }

    Ptr<RaceData> Make(RaceOrigin origin, Series generate, int wins) {
        SeriesUtils::GetProgress(origin)->Wins = wins;
        SeriesUtils::GenerateSeriesRivals(player, origin);
        return generate(player, SeriesUtils::HandOutRivals(), false);
    }

    Ptr<CarData> player;
};

const std::map<RaceOrigin, Series> series = {
    {RaceOrigin::TimeTrials, RaceGenerators::GenerateRaceTimeTrials},
    {RaceOrigin::CrowdRaces, RaceGenerators::GenerateRaceCrowdRaces},
    {RaceOrigin::GhostRaces, RaceGenerators::GenerateGhostRun},
    {RaceOrigin::DragRacers, RaceGenerators::GenerateRaceDragRacers},
    {RaceOrigin::DriftTrains, RaceGenerators::GenerateRaceDriftTrains},
    {RaceOrigin::DragNRace, RaceGenerators::GenerateDragNRace},
};

template <class T>
T RoadFile(const TrackData& track, const char* name) {
    auto* file = Resources::Find(ResourceKind::Data, Format("Trajectories/{0}/{1}/{2}", track.Scene, track.Road, name));
    if (!file) throw std::runtime_error("the road \"" + track.Road + "\" has no " + name);
    return FromJson<T>(Resources::Read(*file));
}

bool Has(const List<RoadVariant>& variants, const std::string& name) {
    return name.empty() || std::ranges::any_of(variants, [&](auto& variant) { return variant.name == name; });
}

// Whatever the description names is there, and its cars don't stand in each other.
void ExpectRunnable(const RaceData& race, const std::string& what) {
    SCOPED_TRACE(what);
    ASSERT_TRUE(race.Track);
    const TrackData& track = *race.Track;
    EXPECT_TRUE(Resources::Find(ResourceKind::Document, "Scenes/" + track.SceneName())) << track.SceneName();
    EXPECT_TRUE(Has(RoadFile<TrafficData>(track, "traffic").trafficVariants, track.TrafficSet)) << track.TrafficSet;
    EXPECT_TRUE(Has(RoadFile<ObstaclesData>(track, "obstacles").obstacleVariants, track.ObstaclesSet))
        << track.ObstaclesSet;
    EXPECT_GE(RoadFile<TriggersData>(track, "data").prizeRoadTriggers.Count(), race.BonusPrizes.Count());

    ASSERT_FALSE(race.Members.empty());
    EXPECT_EQ(race.Members[0]->MemberType, RaceMemberType::Player);
    std::set<std::pair<std::string, float>> places;
    std::set<std::string> cars;
    for (auto& member : race.Members) {
        const std::string& lane = member->TrajectoryId;
        EXPECT_THAT(lane, testing::AnyOf("lane_1", "lane_2", "lane_3", "lane_4"));
        EXPECT_TRUE(places.insert({lane, member->TimeOffset}).second) << "two cars at one place of " << lane;
        EXPECT_TRUE(cars.insert(member->CarData->Id).second);
        EXPECT_GT(member->Parameters->Power * member->Parameters->PowerCoeff, 0);
        std::string replay = Format("Replays/{0}/{1}/{2}", track.Scene, track.Road, member->Replay);
        bool isDriven = member->MemberType == RaceMemberType::Bot || !member->Replay.empty();
        EXPECT_TRUE(!isDriven || Resources::Find(ResourceKind::Data, replay)) << replay;
    }
}

TEST_F(Generators, EveryRaceThatTheGameOffersCanBeRun) {
    for (auto& [origin, generate] : series)
        for (int wins = 0; wins <= 7; ++wins)
            for (int track = 0; track < 3; ++track)
                ExpectRunnable(*Make(origin, generate, wins), EnumToText(origin) + " " + std::to_string(wins));

    ExpectRunnable(*RaceGenerators::GenerateRaceTutorial(player), "the first race");
    for (auto& step : GlobalData::Configurations->TestDrive)
        ExpectRunnable(*RaceGenerators::GenerateRace(step), "test drive of " + step->car);
    for (auto& championship : GlobalData::Configurations->Championship)
        ExpectRunnable(*RaceGenerators::GenerateChampionshipRace(*championship, player),
                       "championship " + std::to_string(championship->id));
    ExpectRunnable(*RaceGenerators::GenerateDuelRace(), "duel");

    TournamentData& run = *UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    for (auto& tournament : GlobalData::Configurations->Tournament)
        for (run.Progress = 0; run.Progress < tournament->prizeSilver.Count(); ++run.Progress)
            ExpectRunnable(*RaceGenerators::GenerateRace(tournament, run, player),
                           "tournament " + tournament->raceType + " " + std::to_string(run.Progress));

    PvpSlot slot;
    slot.carData = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[2]);
    slot.avatar = "avatar_02";
    for (const char* kind : {"", "GhostRaces", "DragRacers", "DragNRace"}) {
        slot.raceType = kind;
        ExpectRunnable(*RaceGenerators::GeneratePvpRace(slot, player), std::string("PvP ") + kind);
    }
}

TEST_F(Generators, ATestDrivesTwoCarsAreAlike) {
    Ptr<RaceData> race = RaceGenerators::GenerateRace(GlobalData::Configurations->TestDrive.back());
    const RaceMemberParameters &own = *race->Members[0]->Parameters, &rival = *race->Members[1]->Parameters;
    EXPECT_EQ(own.Power * own.PowerCoeff, rival.Power * rival.PowerCoeff);
    EXPECT_EQ(own.SpeedMax, rival.SpeedMax);
}

TEST_F(Generators, NoRivalIsAboveTheLimitOfHisTournament) {
    for (auto& step : GlobalData::Configurations->SeriesBots)
        for (List<float>* r : {&step->rival1, &step->rival2, &step->rival3})  // as strong as they can be drawn
            *r = {r->at(1), r->at(1), r->at(3), r->at(3), r->at(5), r->at(5), r->at(6), r->at(6), r->at(8), r->at(8)};
    TournamentData& run = *UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    for (auto& tournament : GlobalData::Configurations->Tournament)
        for (run.Progress = 0; run.Progress < tournament->prizeSilver.Count(); ++run.Progress)
            for (auto& rival : RaceGenerators::GenerateTournamentRivals(*tournament, *player))
                EXPECT_TRUE(tournament->cogMax == 0 || rival->GetCog() <= tournament->cogMax)
                    << rival->GetCog() << " of " << tournament->cogMax << " after " << run.Progress << " wins";
}

TEST_F(Generators, SeriesChangeWithTheWins) {
    struct Case {
        RaceOrigin origin;
        int wins, members;
        const char *traffic, *picture;
        RaceGoalType goal;
        int nitro, prizes;
    };
    using enum RaceOrigin;
    using enum RaceGoalType;
    for (Case c : {Case{TimeTrials, 0, 1, "all_lanes_02", "TimeLimit", TimeLimit, 100, 7},
                   {TimeTrials, 7, 1, "all_lanes_01", "TimeLimit", TimeLimit, 0, 7},
                   {CrowdRaces, 0, 2, "all_lanes_02", "CrowdRaces2", FinishFirst, 60, 1},
                   {CrowdRaces, 1, 3, "opposite_in_lanes_12", "CrowdRaces3", FinishFirst, 60, 1},
                   {CrowdRaces, 3, 4, "", "CrowdRaces5", FinishFirst, 60, 1},
                   {CrowdRaces, 6, 4, "opposite_in_lanes_12", "CrowdRaces4", FinishFirst, 0, 1},
                   {GhostRaces, 5, 2, "all_lanes_01", "TimeTrials2", FinishFirst, 60, 1},
                   {DragRacers, 1, 3, "", "DragRacers3", FinishFirst, 0, 1},
                   {DriftTrains, 0, 2, "", "DriftTrains2F", DriftPoints, 0, 1},
                   {DriftTrains, 3, 4, "", "DriftTrains3F", DriftMetersTotal, 0, 1},
                   {DragNRace, 7, 4, "", "DragNrace", FinishFirst, 20, 1}}) {
        Ptr<RaceData> race = Make(c.origin, series.at(c.origin), c.wins);
        SCOPED_TRACE(EnumToText(c.origin) + " " + std::to_string(c.wins));
        EXPECT_EQ(race->Members.Count(), c.members);
        EXPECT_EQ(race->Track->TrafficSet, c.traffic);
        EXPECT_EQ(race->prerenderSettings, c.picture);
        EXPECT_EQ(race->Goal.Type, c.goal);
        EXPECT_EQ(race->NitroLaneItems.Count(), c.nitro);
        EXPECT_EQ(race->BonusPrizes.Count(), c.prizes);
        EXPECT_EQ(race->BonusPrizes[0]->id, RaceBonusPrize::CHIP);
        EXPECT_EQ(std::get<int>(race->MetaData), c.wins);
    }
    Ptr<RaceData> drift = Make(DriftTrains, series.at(DriftTrains), 4);
    int points =
        First(GlobalData::Configurations->Tracks, [&](auto& t) { return t.id == drift->Track->Id; })->driftPoints;
    EXPECT_EQ(drift->Goal.GetParameterAsInt(0), points / 2);
    EXPECT_EQ(drift->Members[1]->Parameters->Power, RaceMemberParameters(*player).Power) << "all drive his car";
}

TEST_F(Generators, ATimeTrialGetsShorterTowardsTheNextLeague) {
    auto check = [&](int rating, float percent) {  // of the time that its track gives
        Profile().Resources["league_rating_points"] = rating;
        Ptr<RaceData> race = Make(RaceOrigin::TimeTrials, RaceGenerators::GenerateRaceTimeTrials, 3);
        auto& tracks = GlobalData::Configurations->Tracks;
        auto track = First(tracks, [&](auto& entry) { return entry.id == race->Track->Id; });
        const float limit = race->Goal.GetParameterAsFloat(0);
        EXPECT_NEAR(limit, static_cast<float>(track->maxTime) * percent / 100, 0.501f);
        EXPECT_EQ(limit, std::round(limit)) << "who wins in 22.3 s doesn't read that he had 22";
    };
    auto& leagues = GlobalData::Configurations->League;
    const List<int>& second = leagues[1]->trackTimeLimit;
    check(leagues[1]->ratingMin, static_cast<float>(second[0]));
    check((leagues[1]->ratingMin + leagues[2]->ratingMin) / 2, static_cast<float>(second[0] + second[1]) / 2);
    check(leagues.back()->ratingMin, static_cast<float>(leagues.back()->trackTimeLimit[1]));
}

TEST_F(Generators, RivalsDriveDifferentCarsWithTheFiguresOfTheLeague) {
    for (int wins : {0, 3, 30}) {
        SeriesUtils::GetProgress(RaceOrigin::CrowdRaces)->Wins = wins;
        SeriesUtils::GenerateSeriesRivals(player, RaceOrigin::CrowdRaces);
        auto& row = *GlobalData::Configurations->SeriesBots[std::min(wins, 7)];
        std::set<std::string> models{player->Model};
        int cog = 0;
        List<Ptr<RaceMember>> rivals = SeriesUtils::HandOutRivals();
        ASSERT_EQ(rivals.Count(), 3);
        for (auto& rival : rivals) {
            EXPECT_TRUE(models.insert(rival->CarData->Model).second);
            EXPECT_GE(rival->GetCog(), cog) << "the weakest comes first";
            cog = rival->GetCog();
            EXPECT_EQ(rival->Parameters->Power, static_cast<float>(LeagueUtils::GetCurrentLeague()->enginePower[0]));
            EXPECT_GE(rival->Parameters->PowerCoeff, std::min({row.rival1[4], row.rival2[4], row.rival3[4]}));
            EXPECT_LE(rival->Parameters->PowerCoeff, std::max({row.rival1[5], row.rival2[5], row.rival3[5]}));
        }
    }
}

TEST_F(Generators, RivalsGrowTowardsTheNextLeagueAndNoMoreInTheLast) {
    auto speed = [&](const LeagueConfig& league, int more) {
        Profile().Resources["league_rating_points"] = league.ratingMin + more;
        return Make(RaceOrigin::GhostRaces, series.at(RaceOrigin::GhostRaces), 0)->Members[1]->Parameters->SpeedMax;
    };
    auto& leagues = GlobalData::Configurations->League;
    const float half = static_cast<float>(leagues[3]->maxSpeed[0] + leagues[3]->maxSpeed[1]) / 2;
    EXPECT_NEAR(speed(*leagues[3], (leagues[4]->ratingMin - leagues[3]->ratingMin) / 2), half, 0.01f);
    for (int more : {0, 1000}) EXPECT_EQ(speed(*leagues.back(), more), leagues.back()->maxSpeed[0]);
}

TEST_F(Generators, ABetterCarAlwaysHelps) {
    SeriesProgressData& progress = *SeriesUtils::GetProgress(RaceOrigin::CrowdRaces);
    for (auto& config : GlobalData::Configurations->Cars)
        for (auto& league : GlobalData::Configurations->League) {
            SCOPED_TRACE(config->id + " in " + league->name);
            Profile().Resources["league_rating_points"] = league->ratingMin;
            progress.Wins = 7 - progress.Wins;  // there and back
            player = CarBuilding::ToCarData(*config);
            float before = 0;
            for (player->Stars = 1; player->Stars <= config->starsMax; ++player->Stars) {
                SeriesUtils::GenerateSeriesRivals(player, RaceOrigin::CrowdRaces);
                const RaceMemberParameters own(*player), rival = *SeriesUtils::HandOutRivals().front()->Parameters;
                const float lead = own.SpeedMax / rival.SpeedMax;
                EXPECT_GT(lead, before) << "with star " << player->Stars;
                before = lead;
            }
        }
}

TEST_F(Generators, TracksTakeTurns) {
    const List<std::string> known = {"saltmere_1", "saltmere_2", "saltmere_3", "highfell_1"};
    std::erase_if(GlobalData::Configurations->Tracks,
                  [&](auto& track) { return !Extensions::Contains(known, track->id); });
    auto next = [] { return TrackUtility::GetTrack(RaceOrigin::GhostRaces)->id; };
    std::vector<std::string> seen{next(), next(), next(), next()};
    EXPECT_THAT(seen, ElementsAre("saltmere_2", "saltmere_1", "highfell_1", "saltmere_2"));
    EXPECT_THAT(Profile().TracksGhostrun, ElementsAre("saltmere_2"));
    for (int counter : {40, -1}) {  // the configuration lost tracks, or the file is broken
        Profile().TracksGhostrunCounter = counter;
        EXPECT_EQ(next(), "saltmere_2");
    }
    EXPECT_EQ(TrackUtility::GetTrack(RaceOrigin::DragRacers)->id, "saltmere_3") << "kinds have turns of their own";
    EXPECT_EQ(TrackUtility::GetTrack(RaceOrigin::BrakeRaces)->id, "saltmere_1");
    EXPECT_EQ(RaceGenerators::GenerateTrackData(" Highfell_1 ", RaceOrigin::CrowdRaces)->Id, "highfell_1");
}

TEST_F(Generators, AGoalIsAKeywordAndItsParameters) {
    using Parameter = RaceGoal::Parameter;
    RaceGoal goal = RaceGenerators::GenerateRaceGoal({"checkpoint", "5", "3.5"});
    EXPECT_EQ(goal.Type, RaceGoalType::CheckpointsStatic);
    EXPECT_EQ(goal.GetParameter(0), Parameter(5));
    EXPECT_EQ(goal.GetParameter(1), Parameter(std::string("3.5")));
    EXPECT_EQ(RaceGenerators::GenerateRaceGoal({"Drift", "5"}).Type, RaceGoalType::FinishFirst);
    EXPECT_EQ(RaceGenerators::GenerateRaceGoal({}).Type, RaceGoalType::FinishFirst);
}

TEST_F(Generators, ARivalsCardsCountWithTheLevelThatHeShows) {
    PvpSlot slot;
    slot.carData = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[2]);
    auto rival = [&](const char* card) {
        slot.carData->UpgradeCards[0] = card;
        return RaceGenerators::GeneratePvpRace(slot, player)->Members[1];
    };
    Ptr<RaceMember> low = rival("engine_DOVAVA_rare:4"), high = rival("engine_DOVAVA_rare:8");
    EXPECT_EQ(low->CarData->UpgradeCards[0], "engine_DOVAVA_rare");
    EXPECT_EQ(low->Info->UpgradeCards[0]->Level, 2) << "players see a new rare card at level 3";
    EXPECT_GT(high->GetCog(), low->GetCog());
    EXPECT_EQ(slot.carData->UpgradeCards[0], "engine_DOVAVA_rare:8") << "the slot keeps its own";
}

}  // namespace
