#include "game/rules/RaceBooking.h"

#include "game/data/SerializeExtensions.h"
#include "game/frame/Extensions.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/DailyWins.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UpgradeRules.h"
#include "tests/game/rules/RulesFixture.h"

namespace {

class RaceBookingTest : public RulesTest {
protected:
    using Amounts = std::map<std::string, int>;
    using enum RaceOrigin;

    RaceBookingTest() {
        GlobalData::Configurations->League[0]->silverWin = 60;
        auto crate = New<LeagueCratesQueueConfig>();
        crate->type = "market1";
        crate->period = true;
        GlobalData::Configurations->LeagueCratesQueue.push_back(crate);
        Own("fox");
        Own("owl");
        Begin();
    }
    static void Begin() {
        User().UserProfileData = New<ProfileData>();
        Profile().ActiveCarModel = "fox";
        Profile().TutorialProgress = TutorialStage::COMPLETED;
        Profile().PvpWins = 3;
        Profile().PvpLastSlot = New<PvpSlot>();
        Profile().PvpLastSlot->rate = {"gold", 15};
        Profile().CurrentTournamentID = "7";
        SeriesUtils::Validate();
    }
    static RaceData Race(RaceOrigin origin) {
        RaceData race{.Origin = origin};
        race.Members.push_back(New<RaceMember>());
        race.Members[0]->CarData = User().Cars[0];
        return race;
    }
    static Booked Book(RaceOrigin origin, bool isWon) {
        RaceFigures figures{.isWon = isWon, .isFinished = true, .pickups = {{"silver", 20}, {"silver", 30}}};
        return RaceBooking::Book(Race(origin), figures);
    }
};

TEST_F(RaceBookingTest, EachOriginPaysInItsOwnWay) {
    constexpr int Rated = -1000;  // any rating: it is drawn
    struct Way {
        List<RaceOrigin> origins;
        Amounts won, lost;  // what waits for the hub
        int dailyWins = 1;
    };
    const Way ways[] = {
        {{},  // all others
         {{"league_rating_points", Rated}, {"silver", 110}, {"crate_market1_0", 1}, {"carXP", 1}},
         {{"league_rating_points", Rated}, {"silver", 50}, {"carXP", 1}}},
        {{PVP},
         {{"pvp_points", 10}, {"gold", 30}, {"silver", 50}, {"carXP", 1}},
         {{"pvp_points", -5}, {"silver", 50}, {"carXP", 1}}},
        {{Championship}, {{"carXP", 1}}, {{"carXP", 1}}, 0},
        {{Tournament}, {}, {}},
        {{BrakeRaces, Donuts}, {{"silver", 50}}, {{"silver", 50}}},
    };
    for (const RaceKind& kind : RaceKinds::All()) {
        const RaceOrigin origin = kind.origin;
        auto own = std::ranges::find_if(ways, [&](auto& way) { return Extensions::Contains(way.origins, origin); });
        const Way& way = own == std::end(ways) ? ways[0] : *own;
        for (bool isWon : {true, false}) {
            SCOPED_TRACE(EnumToText(origin) + (isWon ? " won" : " lost"));
            Begin();
            SeriesProgressData* series = SeriesUtils::GetProgress(origin);
            if (series) series->Wins = 3;
            Heard();
            Booked booked = Book(origin, isWon);
            EXPECT_EQ(Heard().back(), EventTypeConstants::SAVE_GAME);

            Amounts reserved = isWon ? way.won : way.lost;
            if (auto rating = reserved.find("league_rating_points"); rating != reserved.end()) {
                rating->second = booked.rating.value();
                EXPECT_EQ(rating->second > 0, isWon);
            }
            EXPECT_EQ(Profile().ReservedPrizes, reserved);
            EXPECT_EQ(Profile().DailyWinsTotal, isWon ? way.dailyWins : 0);
            EXPECT_EQ(booked.winsBefore, series ? 3 : 0);
            if (series) {
                EXPECT_EQ(series->Wins, isWon ? 4 : 3);
            }
            EXPECT_EQ(Profile().PvpWins, origin != PVP ? 3 : isWon ? 4 : 0);
        }
    }
}

TEST_F(RaceBookingTest, AWinCountsInTheHoursInWhichItIsBooked) {
    Book(CrowdRaces, true);
    EXPECT_EQ(DailyWins::GetWins(), 1) << "the first one of all";
    Book(CrowdRaces, true);
    EXPECT_EQ(DailyWins::GetWins(), 2);
    Pass(8 * 3600);  // while he drives
    Book(CrowdRaces, true);
    EXPECT_EQ(DailyWins::GetWins(), 1);
}

TEST_F(RaceBookingTest, TheSilverBoosterPaysForAsManyWinsADayAsItTells) {
    const DateTime now = GameDateTime::UtcNow();
    GlobalData::Configurations->Boosters[0]->value = 40;
    Profile().Boosters = {New<BoosterData>(BoosterData{.Id = "booster_silver", .Started = now, .LastUpdate = now})};
    for (int total : {150, 300, 410}) {
        Book(CrowdRaces, true);
        EXPECT_EQ(Profile().ReservedPrizes["silver"], total);
    }
}

TEST_F(RaceBookingTest, ATournamentPaysAtOnceAndWearsOutTheCarsThatLose) {
    Book(Tournament, true);
    Book(Tournament, false);
    Book(Tournament, false);
    auto tournament = UserProfileExtensions::GetCurrentTournamentData(Profile(), "7", 0);
    EXPECT_TRUE(tournament->IsStarted) << "else nobody could take its prize";
    EXPECT_EQ(tournament->Progress, 1);
    EXPECT_EQ(tournament->Lose, 2);
    EXPECT_THAT(tournament->UsedCars, testing::ElementsAre("fox"));
    EXPECT_EQ(Held("silver"), 150);
    EXPECT_EQ(User().Cars[0]->FinishCount, 3);
}

// Who loses may go to the garage and race again without passing the hub.
TEST_F(RaceBookingTest, PrizesAddUpAndTheCarThatDroveLearns) {
    Book(CrowdRaces, true);
    Book(CrowdRaces, true);
    EXPECT_EQ(Profile().ReservedPrizes["silver"], 220);
    EXPECT_EQ(Profile().ReservedPrizes["crate_market1_0"], 2);
    UpgradeRules::Choose("owl");
    Book(CrowdRaces, false);
    ReservedPrizes::Pay(User());
    EXPECT_EQ(User().Cars[0]->FinishCount, 2);
    EXPECT_EQ(Profile().SeriesCarRewards[0]->FinishCounter, 2);
    EXPECT_EQ(User().Cars[1]->FinishCount, 1);
    EXPECT_EQ(Held("silver"), 270);
}

TEST_F(RaceBookingTest, TheFirstRaceEndsTheTutorialAndPaysOnce) {
    struct Analytics {
        void Hear(const LogAppBasicEvent& event) { ends += event.LogAppEventType == LogAppEventType::TutorialComplete; }
        int ends = 0;
    } analytics;
    EventManager::AddEventListener(LogAppBasicEvent::ID, {&analytics, &Analytics::Hear});
    Profile().TutorialProgress = TutorialStage::FIRST_RACE;
    RaceData race = Race(Career);
    race.IsTutorialEnabled = true;
    EXPECT_EQ(RaceBooking::Book(race, {}).rating, 100) << "lost, and left before the finish";
    EXPECT_EQ(Profile().TutorialProgress, TutorialStage::COMPLETED);
    EXPECT_EQ(Profile().ReservedPrizes, Amounts({{"league_rating_points", 100}}));
    RaceFigures won{.isWon = true};
    EXPECT_THAT(RaceBooking::Book(race, won).prizes, testing::ElementsAre(ResourceItem("carXP", 1)));
    EXPECT_EQ(analytics.ends, 1);
    EventManager::RemoveEventListener(LogAppBasicEvent::ID, {&analytics, &Analytics::Hear});
}

TEST_F(RaceBookingTest, TheSponsorCountsWhatHisMissionNames) {
    using namespace MissionSponsoredAction;
    const RaceFigures figures{
        .isWon = true, .isFinished = true, .driftMetres = 120, .nitroMetres = 300, .nitroSeconds = 7, .hits = 2};
    for (auto& [action, counted] : std::map<std::string, float>{
             {FINISH, 1}, {DRIFT, 120}, {NITRO, 7}, {NO_COLLISION, 0}, {WIN, 1}, {WIN_IN_A_ROW, 1}}) {
        auto mission = New<MissionSponsoredData>();
        mission->raceType = MissionSponsoredType::CROWD_RACE;
        mission->action = action;
        Profile().MissionsSponsored = {mission};
        RaceBooking::Book(Race(CrowdRaces), figures);
        EXPECT_EQ(mission->progress, counted) << action;
    }
}

TEST_F(RaceBookingTest, OnlyAFinishedRaceIsACleanOne) {
    auto mission = New<MissionSponsoredData>();
    mission->raceType = MissionSponsoredType::CROWD_RACE;
    mission->action = MissionSponsoredAction::NO_COLLISION;
    Profile().MissionsSponsored.push_back(mission);
    RaceBooking::Book(Race(CrowdRaces), {});
    EXPECT_EQ(mission->progress, 0);
    EXPECT_FALSE(Profile().ReservedPrizes.contains("carXP"));
    for (int hits : {0, 2}) {
        RaceFigures figures{.isFinished = true, .hits = hits};
        RaceBooking::Book(Race(CrowdRaces), figures);
        EXPECT_EQ(mission->progress, 1);
    }
}

TEST_F(RaceBookingTest, ADuelWithoutItsStakeChangesNothing) {
    Profile().PvpLastSlot = nullptr;
    std::string before = SerializeExtensions::Serialize(Profile());
    EXPECT_ANY_THROW(Book(PVP, true));
    EXPECT_EQ(SerializeExtensions::Serialize(Profile()), before);
}

}  // namespace
