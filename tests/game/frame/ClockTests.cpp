/*
 * Checks the game clock against known UTC instants: that it runs on from its starting value, and
 * where a day begins and ends. Tests put constants and a profile offset in place, set the clock,
 * then compare reset times. The day's start hour is kept in static state, so tests put it back to
 * -1.
 */
#include "engine/core/Time.h"
#include "tests/game/rules/RulesFixture.h"

using GameClock = RulesTest;

TEST_F(GameClock, FollowsRealTimeFromWhereItWasSet) {
    GameDateTime::Initialize(int64_t{1600000000});
    EXPECT_EQ(GameDateTime::UtcNow(), DateTime(2020, 9, 13, 12, 26, 40));
    Time::SetScale(0);  // also while the game is paused
    // 120 steps of 0.5 s make the 60 s between 12:26:40 and 12:27:40.
    Loop::Advance(0.5f, 120);
    Time::SetScale(1);
    EXPECT_NEAR((GameDateTime::UtcNow() - DateTime(2020, 9, 13, 12, 27, 40)).TotalSeconds(), 0, 0.001);
}

TEST_F(GameClock, DaysBeginAtTheirHourInThePlayersZone) {
    struct Case {
        int hour, offset;
        DateTime now, last;
    };
    // In the first case 22:30 UTC is 01:30 on 2 January at +3, so the day began at local midnight,
    // 21:00 UTC.
    for (const Case& c : {Case{0, 3, {2020, 1, 1, 22, 30}, {2020, 1, 1, 21}},
                          {3, 0, {2020, 1, 1, 2, 59}, {2019, 12, 31, 3}},
                          {3, 0, {2020, 1, 1, 3}, {2020, 1, 1, 3}},
                          {5, -8, {2020, 1, 1, 12, 59}, {2019, 12, 31, 13}}}) {
        GlobalData::Configurations->Constants_dic["dayStartHour"] = std::to_string(c.hour);
        GameDateTime::dayStartHour = -1;  // a new run
        Profile().UtcOffset = TimeSpan::FromHours(c.offset);
        SetClock(c.now);
        EXPECT_EQ(GameDateTime::GetLastDayResetTime(), c.last) << ToText(c.now);
        EXPECT_EQ(GameDateTime::GetNextDayResetTime(), c.last + TimeSpan::FromDays(1)) << ToText(c.now);
        EXPECT_GT(GameDateTime::GetNextDayResetTimer(), TimeSpan());
    }
    EXPECT_EQ(GameDateTime::UtcToTimeZone(DateTime()), DateTime());  // "never" stays never

    DateTime last = GameDateTime::GetLastDayResetTime();
    GlobalData::Configurations->Constants_dic["dayStartHour"] = "7";  // loaded while the game runs
    // Reading 7 now would give 15:00 UTC instead of 13:00, so equality shows that the hour read
    // earlier is kept.
    EXPECT_EQ(GameDateTime::GetLastDayResetTime(), last);
    GameDateTime::dayStartHour = -1;
}

TEST_F(GameClock, ChampionshipDaysIgnoreThePlayersZone) {
    SetClock(DateTime(2020, 1, 1, 4));
    EXPECT_EQ(GameDateTime::GetLastDayChampionshipResetTime(), DateTime(2019, 12, 31, 5));  // like other days
    GlobalData::Configurations->Constants_dic["championship_refresh_time"] = "4";
    EXPECT_EQ(GameDateTime::GetLastDayChampionshipResetTime(), DateTime(2020, 1, 1, 4));
    EXPECT_EQ(GameDateTime::GetNextDayChampionshipResetTime(), DateTime(2020, 1, 2, 4));
}
