#include "game/rules/SeriesUtils.h"
#include "game/rules/SponsoredMissions.h"
#include "tests/game/rules/RulesFixture.h"

using testing::ElementsAre;

namespace {

class SeriesTest : public RulesTest {
protected:
    SeriesTest() {
        for (const char* id : {"race_win", "race_finish"}) {
            auto mission = New<MissionSponsoredConfig>();
            mission->id = id;
            mission->raceType = "race";
            mission->counterMax = {3};
            mission->prize = {"silver:50"};
            mission->duration = {600};
            GlobalData::Configurations->MissionsSponsored.push_back(mission);
        }
    }
    static MissionSponsoredData& Mission() { return *Profile().MissionsSponsored.at(0); }
};

TEST_F(SeriesTest, AStreakEndsWithTheFirstRaceThatIsNotWon) {
    SeriesProgressData& series = *SeriesUtils::GetProgress(RaceOrigin::DragRacers);
    for (int race = 0; race < 9; ++race) {
        series.ResetWins = true;  // started
        SeriesUtils::CountWin(series);
        SeriesUtils::Validate();
    }
    EXPECT_EQ(series.Wins, 7) << "the rivals don't grow any further";
    series.ResetWins = true;
    SeriesUtils::KeepStreak(series);
    SeriesUtils::Validate();
    EXPECT_EQ(series.Wins, 7) << "he paid for another try";
    series.ResetWins = true;
    SeriesUtils::Validate();
    EXPECT_EQ(series.Wins, 0);
}

TEST_F(SeriesTest, ARaceThatTheGameItselfEndsGivesBackWhatItCostOnce) {
    SeriesProgressData& series = *SeriesUtils::GetProgress(RaceOrigin::DragRacers);
    SeriesUtils::Begin(RaceOrigin::DragRacers, {"silver", 30});
    EXPECT_TRUE(series.ResetWins);
    for (int i = 0; i < 2; ++i) SeriesUtils::GiveBack();
    EXPECT_FALSE(series.ResetWins);
    EXPECT_EQ(Held("silver"), 30);
    SeriesUtils::Begin(RaceOrigin::DragRacers, {"silver", 30});
    SeriesUtils::End();
    SeriesUtils::GiveBack();
    EXPECT_TRUE(series.ResetWins) << "it was booked as lost";
    EXPECT_EQ(Held("silver"), 30);
}

TEST_F(SeriesTest, SeasonsLastFromMondayToSunday) {  // by the days of UTC; days begin at 3 there
    struct Case {
        DateTime now, start, end;
    };
    for (Case c : {Case{{2021, 1, 6, 10}, {2021, 1, 4, 3}, {2021, 1, 10, 3}},
                   {{2021, 1, 4, 2}, {2020, 12, 28, 3}, {2021, 1, 10, 3}},
                   {{2021, 1, 10, 4}, {2021, 1, 4, 3}, {2021, 1, 17, 3}}}) {
        SetClock(c.now);
        EXPECT_EQ(SeriesUtils::GetCurrentSeasonStartTime(), c.start);
        EXPECT_EQ(SeriesUtils::GetCurrentSeasonEndTime(), c.end);
    }
}

TEST_F(SeriesTest, ToursRepeatTheLastPrizeOfACar) {
    GlobalData::Configurations->Cars[0]->tourPrizes = {"silver:1", "silver:2"};
    GlobalData::Configurations->CarRacingRewards.clear();
    for (int rank = 0; rank < 5; ++rank)
        GlobalData::Configurations->CarRacingRewards.push_back(New<CarRacingRewardsConfig>());
    EXPECT_THAT(SeriesUtils::GetAllRacingTourPrizes("fox"),
                ElementsAre("", "silver:1", "silver:2", "silver:2", "silver:2"));
}

TEST_F(SeriesTest, AMissionStaysUntilItsTimeIsOverOrItsPrizeTaken) {
    SponsoredMissions::Refresh(Profile());
    ASSERT_EQ(Profile().MissionsSponsored.Count(), 1) << "other kinds have none to give";
    std::string first = Mission().id;
    Pass(599);
    SponsoredMissions::Refresh(Profile());
    EXPECT_EQ(Mission().id, first);
    Pass(2);
    SponsoredMissions::Refresh(Profile());
    EXPECT_NE(Mission().id, first);

    std::string second = Mission().id;
    SponsoredMissions::Claim(User(), Mission());
    EXPECT_EQ(Held("silver"), 0) << "not done yet";
    Mission().progress = 4;
    Pass(5000);
    SponsoredMissions::Refresh(Profile());
    EXPECT_EQ(Mission().id, second) << "its prize waits";
    SponsoredMissions::Claim(User(), Mission());
    SponsoredMissions::Claim(User(), Mission());
    EXPECT_EQ(Held("silver"), 50);
    Pass(1);
    SponsoredMissions::Refresh(Profile());
    EXPECT_EQ(Mission().id, first);
}

}  // namespace
