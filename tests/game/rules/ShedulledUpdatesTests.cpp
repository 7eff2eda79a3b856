#include "game/rules/ShedulledUpdates.h"

#include "engine/scene/Scene.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/ResourceTimers.h"
#include "game/rules/Seasons.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "tests/game/rules/RulesFixture.h"

using testing::ElementsAre;

namespace {

class ShedulledUpdatesTest : public RulesTest {
protected:
    static DateTime Now() { return GameDateTime::UtcNow(); }
    static DateTime SecondsAgo(double seconds) { return Now() - TimeSpan::FromSeconds(seconds); }
    static double Age(const std::string& resource) {
        return std::round((Now() - Profile().ResourcesTimers.at(resource)).TotalSeconds());
    }
    static bool HasTimer(const std::string& resource) { return Profile().ResourcesTimers.contains(resource); }
    // What happens in the frame after the game clock reached that time.
    std::vector<std::string> At(DateTime time) {
        Heard();
        SetClock(time);
        Loop::Advance(0.02f);
        return Heard();
    }
    UserShedulledUpdatesManager& manager = SceneObject::Make("updates").Add<UserShedulledUpdatesManager>();
};

}  // namespace

TEST_F(ShedulledUpdatesTest, UnitsComeOneByOneAndTheRestKeepsCounting) {
    Profile().Resources["fuel"] = 7;
    Profile().ResourcesTimers["fuel"] = SecondsAgo(150);
    ShedulledUpdates::RegenResourcesEachSecond();
    EXPECT_EQ(Held("fuel"), 9);
    EXPECT_EQ(Age("fuel"), 30);
    EXPECT_THAT(Heard(), testing::Contains(EventTypeConstants::SAVE_GAME));

    Profile().Resources["fuel"] = 7;
    Profile().ResourcesTimers["fuel"] = SecondsAgo(200);
    ShedulledUpdates::RegenResourcesEachSecond();
    EXPECT_EQ(Held("fuel"), 10);
    EXPECT_FALSE(HasTimer("fuel"));

    UserProfileExtensions::RemoveResource(User(), "fuel", 1);
    EXPECT_EQ(Age("fuel"), 0);
    Pass(40);
    UserProfileExtensions::RemoveResource(User(), "fuel", 1);  // below its maximum the clock runs on
    EXPECT_EQ(Age("fuel"), 40);
}

TEST_F(ShedulledUpdatesTest, HoursRefillOnceHoweverManyHavePassed) {
    auto& config = *GlobalData::Configurations->ResourcesRecharge[1];
    auto [last, next] = ResourceTimers::GetResourceRestoreInterval(config);
    EXPECT_EQ(last, DateTime(2021, 1, 6, 7));  // 9 o'clock, two hours ahead of UTC
    EXPECT_EQ(next, DateTime(2021, 1, 6, 19));
    manager.StartUpdating();
    EXPECT_EQ(Held("testdrive_ticket"), 3);
    UserProfileExtensions::RemoveResource(User(), "testdrive_ticket", 3);
    manager.StartUpdating();
    EXPECT_EQ(Held("testdrive_ticket"), 0);
    SetClock(next);
    EXPECT_EQ(ResourceTimers::GetResourceRestoreInterval(config).first, next);
    Pass(3 * 86400);
    manager.StartUpdating();
    EXPECT_EQ(Held("testdrive_ticket"), 3);
}

TEST_F(ShedulledUpdatesTest, ADeviceThatSleptThroughTheRefillStillGetsIt) {
    auto& config = *GlobalData::Configurations->ResourcesRecharge[0];
    config.regen = 4 * 3600, config.restore = {"dayStartHour"};
    manager.StartUpdating();
    UserProfileExtensions::AddResource(User(), "fuel", 10);
    At(DateTime(2021, 1, 6, 22));
    UserProfileExtensions::RemoveResource(User(), "fuel", 10);
    At(DateTime(2021, 1, 7, 7));
    EXPECT_EQ(Held("fuel"), 10);
}

TEST_F(ShedulledUpdatesTest, TheRefillTimeFollowsTheKindOfResource) {
    using ResourceTimers::GetResourceCooldownTimer;
    EXPECT_LT(GetResourceCooldownTimer("testdrive_ticket"), Now());
    Profile().ResourcesTimers["testdrive_ticket"] = Now();
    EXPECT_EQ(GetResourceCooldownTimer("testdrive_ticket"), DateTime(2021, 1, 6, 19));
    Profile().Resources["arena_ticket"] = 2;
    EXPECT_LT(GetResourceCooldownTimer("arena_ticket"), Now());
    UserProfileExtensions::RemoveResource(User(), "arena_ticket", 1);
    EXPECT_NEAR((GetResourceCooldownTimer("arena_ticket") - Now()).TotalSeconds(), 50, 1);
}

TEST_F(ShedulledUpdatesTest, ANewSeasonCutsThePointsAndAsksForNewRankings) {
    manager.StartUpdating();
    EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 41);
    At(DateTime(2021, 1, 9, 23, 59, 58));
    Profile().Resources["league_rating_points"] = 3000;
    Profile().Resources["tournament_points"] = 50;
    Profile().SeasonRecords.LeaguePointsSeasonParticipated = {41};
    User().UpdateCarCogRank = User().UpdateExpRank = User().UpdateGarageCogRank = false;
    User().UpdateLeaguePRank = User().UpdateChampPointsRank = false;
    EXPECT_THAT(At(DateTime(2021, 1, 9, 23, 59, 59)), ElementsAre());
    EXPECT_THAT(At(DateTime(2021, 1, 10, 0, 0, 2)), ElementsAre("SAVE_GAME", "UPDATE_SEASON_OR_CHAMPIONSHIP"));
    EXPECT_EQ(Held("league_rating_points"), 1000);
    EXPECT_EQ(Held("tournament_points"), 0);
    EXPECT_TRUE(User().UpdateCarCogRank && User().UpdateExpRank && User().UpdateGarageCogRank);
    EXPECT_TRUE(User().UpdateLeaguePRank && User().UpdateChampPointsRank);
    const SeasonAccountData& ended = Profile().SeasonRecords.Accounts[0];
    EXPECT_EQ(ended.Season, 41);
    EXPECT_EQ(ended.Values.at("series_rating_points"), 3000) << "its prize is paid by these";
    EXPECT_THAT(At(DateTime(2021, 1, 10, 0, 0, 4)), ElementsAre());
    User().UpdateLeaguePRank = false;
    At(DateTime(2021, 1, 24, 0, 0, 2));
    EXPECT_FALSE(User().UpdateLeaguePRank) << "nothing was cut, and he hasn't raced";
}

TEST_F(ShedulledUpdatesTest, EachDayBeginsOnceHoweverOftenTheGameCameBack) {
    manager.StartUpdating();
    manager.StartUpdating();
    Profile().EventLuckyChipsProgress = {4};
    Profile().RewardedAdsTimesDay = 5;
    int days = 0;
    for (const std::string& name : At(DateTime(2021, 1, 7, 3, 0, 1))) days += name == "NEW_DAY_STARTED";
    EXPECT_EQ(days, 1);
    EXPECT_EQ(Profile().RewardedAdsTimesDay, 0);
    EXPECT_TRUE(Profile().EventLuckyChipsProgress.empty());
    DateTime market = Profile().LeagueMarket.Updated;
    EXPECT_EQ(market, DateTime(2021, 1, 6, 10));  // its own hour hasn't come
    Profile().LeagueMarket.IsUpdatedChecked = true;
    Profile().RewardedAdsTimesDay = 5;
    At(DateTime(2021, 1, 8, 3, 0, 1));
    EXPECT_EQ(Profile().RewardedAdsTimesDay, 0) << "the second day of a run that goes on";
    EXPECT_GT(Profile().LeagueMarket.Updated, market);
    EXPECT_FALSE(Profile().LeagueMarket.IsUpdatedChecked) << "a mark tells of its new offers";
    Profile().UtcOffset = Profile().UtcOffset + TimeSpan::FromHours(3);  // days begin at midnight UTC from now on
    At(DateTime(2021, 1, 8, 4));
    Profile().RewardedAdsTimesDay = 5;
    At(DateTime(2021, 1, 9, 0, 0, 1));
    EXPECT_EQ(Profile().RewardedAdsTimesDay, 0) << "by the new time zone";
}

TEST_F(ShedulledUpdatesTest, ADayThatBeganWhileTheGameWasClosedIsNotMissed) {
    manager.StartUpdating();
    Profile().RewardedAdsTimesDay = 3;
    Profile().SeriesDonutsLastID = 2;
    manager.StartUpdating();
    EXPECT_EQ(Profile().RewardedAdsTimesDay, 3);
    Pass(86400);
    manager.StartUpdating();
    EXPECT_EQ(Profile().RewardedAdsTimesDay + Profile().SeriesDonutsLastID, 0);
}

TEST_F(ShedulledUpdatesTest, NothingWaitsForTheDatesOfAClockThatRanAhead) {
    DateTime today = Now();
    Profile().Created = today;
    ShedulledUpdates::RefreshSeasonRankings();
    SetClock(DateTime(2029, 1, 1));
    manager.StartUpdating();
    ASSERT_EQ(Profile().Bank.SpecialOffers.size(), 1u);
    UserProfileExtensions::AddResource(User(), "fuel", 10);
    UserProfileExtensions::RemoveResource(User(), "fuel", 4);
    Profile().CrateSlots.push_back(New<CrateSlotData>());
    Profile().CrateSlots[0]->Id = "crate_gold_1";
    Profile().CrateSlots[0]->StartTime = Now();
    GlobalData::Configurations->Contracts = {New<ContractsConfig>()};
    Profile().Contracts.push_back(New<ContractData>());
    Profile().Contracts[0]->StartedTime = Profile().UtcOffsetUpdated = Now();
    Profile().ChampionshipSave["daily"].start = Profile().Bank.SubscriptionActivated = Now();
    SetClock(today);
    manager.StartUpdating();
    EXPECT_LE(Profile().Bank.SpecialOffers[0]->Expires, Now() + TimeSpan::FromHours(1));
    EXPECT_LE(Profile().Contracts[0]->StartedTime, Now());
    EXPECT_LE(Profile().UtcOffsetUpdated, Now());
    EXPECT_LE(Profile().ChampionshipSave["daily"].start, Now());
    EXPECT_GT(Profile().Bank.SubscriptionActivated, Now()) << "paid for: the clock may be behind for this one start";
    EXPECT_NEAR((Profile().CrateSlots[0]->StartTime - today).TotalSeconds(), 0, 1);
    EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, 41) << "or none would end for eight years";
    Pass(61);
    ShedulledUpdates::RegenResourcesEachSecond();
    EXPECT_EQ(Held("fuel"), 7);
    Pass(86400);
    manager.StartUpdating();
    EXPECT_NEAR((Profile().LeagueMarket.Updated - Now()).TotalSeconds(), 0, 1);
}

TEST_F(ShedulledUpdatesTest, AClockThatRunsBehindTakesNothingThatWasBought) {
    manager.StartUpdating();
    Profile().Bank.SubscriptionActivated = Now();
    Profile().Resources["league_rating_points"] = 3000;
    DateTime today = Now();
    SetClock(DateTime(2020, 1, 1));
    manager.StartUpdating();
    SetClock(today);
    manager.StartUpdating();
    EXPECT_TRUE(UserProfileExtensions::IsSubscriptionActive(User()));
    EXPECT_EQ(Held("league_rating_points"), 3000);
}

TEST_F(ShedulledUpdatesTest, AClockThatIsBehindForTwoStartsEndsNoSeason) {
    const DateTime today = Now();
    Profile().Created = today - TimeSpan::FromDays(1500);
    manager.StartUpdating();
    Profile().Resources["league_rating_points"] = 3000;
    Profile().Resources["tournament_points"] = 50;
    auto start = [&](DateTime device) {
        SetClock(device);
        ShedulledUpdates::StartClock();
        manager.StartUpdating();
        Profile().Updated = Now().WholeSeconds();
    };
    for (int days : {20, 30, 60, 200, 400, 1200}) {
        SCOPED_TRACE(days);
        for (int behind : {0, days, days, 0}) start(today - TimeSpan::FromDays(behind));
        EXPECT_EQ(Held("league_rating_points"), 3000);
        EXPECT_EQ(Held("tournament_points"), 50);
    }
    start(today + TimeSpan::FromDays(14));
    EXPECT_EQ(Held("league_rating_points"), 1000) << "the next one ends as always";
}

// The device's clock in a row of starts, each a minute after the one before. A save tells when it was last right.
TEST_F(ShedulledUpdatesTest, AClockThatIsBehindForOneStartCostsNothing) {
    const DateTime today = Now(), empty(2015, 1, 1), ahead(2029, 1, 1);
    struct {
        const char* name;
        std::vector<DateTime> device, game;
    } cases[] = {{"an empty battery", {today, empty, today}, {today, today, today}},
                 {"it ran ahead", {today, ahead, today, today}, {today, ahead, ahead, today}},
                 {"empty for days", {today, empty, empty, empty, today}, {today, today, today, today, today}},
                 {"empty twice, years apart", {today, empty, ahead, empty}, {today, today, ahead, ahead}}};
    for (auto& [name, device, game] : cases) {
        SCOPED_TRACE(name);
        Profile().Updated = {};
        SetClock(today);
        manager.StartUpdating();
        for (size_t i = 0; i < device.size(); ++i) {
            TimeSpan later = TimeSpan::FromMinutes(static_cast<double>(i));
            SetClock(device[i] + later);
            ShedulledUpdates::StartClock();
            EXPECT_NEAR((Now() - game[i]).TotalMinutes(), static_cast<double>(i), 5) << i;
            Profile().Updated = Now().WholeSeconds();
        }
    }
}

TEST_F(ShedulledUpdatesTest, WhatADayBroughtIsStillThereAfterAStartWithAnEmptyBattery) {
    auto start = [&](DateTime device) {
        SetClock(device);
        ShedulledUpdates::StartClock();
        manager.StartUpdating();
        Profile().Updated = Now().WholeSeconds();
    };
    DateTime today = Now();
    start(today);
    Profile().EventLuckyChipsProgress = {4};
    Profile().ChampionshipSave["daily"].start = today;
    Profile().LeagueMarket.Items[0]->IsSold = true;
    start(DateTime(2015, 1, 1));
    start(today + TimeSpan::FromHours(1));
    EXPECT_THAT(Profile().EventLuckyChipsProgress, ElementsAre(4));
    EXPECT_EQ(Profile().ChampionshipSave["daily"].start, today) << "its prize is paid by that day's place";
    EXPECT_TRUE(Profile().LeagueMarket.Items[0]->IsSold);
}

TEST_F(ShedulledUpdatesTest, TasksWithCarsOnTheirWayOutlastTheDay) {
    DateTime before = SecondsAgo(3 * 86400);
    auto add = [&](const char* id, List<std::string> cars) {
        auto task = New<TimeSlotsTasksData>(TimeSlotsTasksData{.Id = id, .Updated = before, .Cars = std::move(cars)});
        task->IsConsumed = true;
        Profile().TimeSlotsTasks.push_back(task);
    };
    add("gone", {}), add("gone too", {}), add("parade", {"fox"});
    ShedulledUpdates::RestartTimeSlotsTasks();
    ASSERT_EQ(Profile().TimeSlotsTasks.size(), 1u);
    TimeSlotsTasksData& task = *Profile().TimeSlotsTasks[0];
    EXPECT_TRUE(task.IsConsumed && task.Updated == before);
    task.Cars = {""};
    ShedulledUpdates::RestartTimeSlotsTasks();
    EXPECT_TRUE(!task.IsConsumed && task.Updated > before);
    EXPECT_THAT(task.Cars, ElementsAre(""));

    ShedulledUpdates::RestartTimeTasks();
    TimeTasksData& earning = *Profile().TimeTasks.at(0);
    EXPECT_EQ(earning.Reward, 100);
    earning.Cars = {"fox"};
    earning.Updated = before;
    ShedulledUpdates::RestartTimeTasks();
    EXPECT_THAT(earning.Cars, ElementsAre("fox"));
}

TEST_F(ShedulledUpdatesTest, NewCardsAreCountedForTheirRarityAndBrand) {
    for (int id : {1, 2, 5}) Profile().CrateQuest.Quests.push_back(New<CrateQuestData>(CrateQuestData{.Id = id}));
    UserProfileExtensions::AddResource(User(), "piston", 5);
    UserProfileExtensions::RemoveResource(User(), "piston", 2);
    UserProfileExtensions::AddResource(User(), "silver", 7);
    UserProfileExtensions::RemoveResource(User(), "silver", 7);
    ASSERT_EQ(Profile().CarUpgradeCards.size(), 1u);
    EXPECT_EQ(Profile().CarUpgradeCards[0]->Id, "piston");
    List<float> progress;
    for (auto& quest : Profile().CrateQuest.Quests) progress.push_back(quest->Progress);
    EXPECT_THAT(progress, ElementsAre(5, 5, 7));
}

TEST_F(ShedulledUpdatesTest, ALeagueBringsItsOfferOnce) {
    UserProfileExtensions::AddResource(User(), "league_rating_points", 2000);
    UserProfileExtensions::AddResource(User(), "league_rating_points", 10);
    ASSERT_EQ(Profile().Bank.SpecialOffers.size(), 1u);
    BankSpecialOfferData& offer = *Profile().Bank.SpecialOffers[0];
    EXPECT_EQ(offer.ItemId, "bankitem_pack_4");
    EXPECT_NEAR((offer.Expires - Now()).TotalSeconds(), 7200, 1);
}

TEST_F(ShedulledUpdatesTest, SeasonsAreCountedFromTheFirstOne) {
    using namespace Seasons;
    struct {
        DateTime date;
        int season;
    } cases[] = {{DateTime(2019, 6, 15, 23), 0},
                 {DateTime(2019, 6, 16), 1},
                 {DateTime(2019, 6, 29, 23, 59), 1},
                 {DateTime(2019, 6, 30), 2},
                 {DateTime(2019, 5, 1), -3}};
    for (auto& [date, season] : cases) EXPECT_EQ(GetSeasonNumber(date), season) << ToText(date);
    EXPECT_EQ(Seasons::GetSeasonStartTime(), DateTime(2020, 12, 27));
    EXPECT_EQ(Seasons::GetSeasonEndTime(), DateTime(2021, 1, 10));
    EXPECT_EQ(GetChampionshipDailyTopId("3", DateTime(2021, 3, 7, 5)), "ch_daily_3_7_3_2021");
}

TEST_F(ShedulledUpdatesTest, LuckyDaysAreCountedFromTheFirstOne) {
    struct {
        int createdHour;
        DateTime now;
        const char* car;
    } cases[] = {{15, DateTime(2021, 1, 2, 4, 59), "first"},   {15, DateTime(2021, 1, 2, 5, 0, 1), "second"},
                 {15, DateTime(2021, 1, 4, 5, 0, 1), "first"}, {3, DateTime(2021, 1, 2, 2, 59), "first"},
                 {3, DateTime(2021, 1, 2, 3, 0, 1), "second"}, {3, DateTime(2020, 1, 2), "first"}};
    for (auto& [hour, now, car] : cases) {
        Profile().Created = DateTime(2021, 1, 1, hour);
        SetClock(now);
        EXPECT_EQ(LuckyChips::GetCurrentLuckyChipsEventIndex()->car, car) << hour << " " << ToText(now);
    }
}

// A newcomer who leaves the shipped game running over three seasons.
TEST_F(ShedulledUpdatesTest, NothingOfTheShippedGameFailsAsTimePasses) {
    GlobalData::LoadConfigurations(true);
    for (auto& row : GlobalData::Configurations->ResourcesDefault)
        UserProfileExtensions::AddResource(User(), row->id, row->amount);
    Own(GlobalData::Configurations->Cars[0]->id.c_str());
    std::vector<std::string> faults;
    int callback = Log::AddCallback([&](const std::string& text, const std::string&, Log::Type type) {
        if (type == Log::Type::Exception || type == Log::Type::Error) faults.push_back(text);
    });
    manager.StartUpdating();
    int season = Profile().SeasonRecords.LastSeasonUpdated;
    for (int day = 0; day < 42; ++day) {
        At(Now() + TimeSpan::FromDays(1));
        EXPECT_EQ(Profile().LeagueMarket.Items.size(), 6u);
    }
    Log::RemoveCallback(callback);
    EXPECT_THAT(faults, ElementsAre());
    EXPECT_EQ(Profile().SeasonRecords.LastSeasonUpdated, season + 3);
}
