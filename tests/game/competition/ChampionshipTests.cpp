#include <gtest/gtest.h>

#include "game/competition/ChampionshipDialogController.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Championships.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/SeasonBoards.h"
#include "tests/game/competition/CompetitionRun.h"

using namespace Game;

namespace {

class Competing : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(CompetitionRun::ReachHub(12));
        GameDateTime::Initialize(DateTime(2027, 1, 6, 13));  // an hour after the championships' reset
    }
    ~Competing() override {
        GameDateTime::Initialize(DateTime::UtcNow());
        LocalizationManager::Initialize(LocalizationManager::English);
    }
    static ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }
    static void Press(const std::string& path) { CompetitionRun::Press(path); }
    static void Save(const std::string& name) { CompetitionRun::Save(name + language); }
    static bool Appears(const std::string& name) {
        return GameRun::Until([=] { return Player::Sees(name); });
    }

    static inline std::string language = "_en";
    GameRun game;
};

}  // namespace

TEST_F(Competing, AChampionshipIsDrivenAndPaysOnceWhenItsDayIsOver) {
    Press("Compete/Open");
    Press("Compete/Championship");
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("ChampionshipLeadersBoard/LeaderRow"));
    GameRun::Wait(0.5f);
    Press("ChampionshipLeadersBoard/Next");
    Press("ChampionshipCarSelection/Next");
    Press("ChampionshipCarPrepare/Start");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    ASSERT_TRUE(CompetitionRun::Drive());
    ASSERT_TRUE(Appears("ChampionshipResult/Next"));
    GameRun::Wait(1);
    Save("championship_result");
    std::string id = Profile().ChampionshipLastID;
    EXPECT_GT(Profile().ChampionshipSave.at(id).time, 0);
    Press("ChampionshipResult/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));

    GameDateTime::Initialize(DateTime(2027, 1, 7, 12, 1));
    int points = Profile().GetResource("tournament_points");
    GameRun::Wait(1.5f);
    if (!Player::Sees("ChampionshipDialog")) {
        Press("Compete/Open");
        Press("Compete/Championship");
    }
    ASSERT_TRUE(Player::Sees("ChampionshipTile/Complete"));
    Save("championship_complete");
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("SeasonRewards/Ok"));
    GameRun::Wait(0.5f);
    Save("championship_prize");
    Press("SeasonRewards/Ok");
    EXPECT_EQ(Profile().GetResource("tournament_points"), points + 100) << "nobody drives a road in two seconds";
    EXPECT_FALSE(Player::Sees("ChampionshipTile/Complete"));
    EXPECT_FALSE(Profile().ChampionshipSave.contains(id));
}

TEST_F(Competing, ADuelIsPaidForDrivenAndWon) {
    Press("Compete/Open");
    Press("Compete/Duels");
    ASSERT_TRUE(Appears("RivalTile"));
    GameRun::Wait(1);
    Ptr<PvpSlot> rival = Profile().PvpSlots[0];
    int stake = Profile().GetResource(rival->rate.Id), points = Profile().GetResource("pvp_points");
    Press("RivalTile");
    Press("PvPCarPrepare/Start");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    Save("duel_start");
    EXPECT_EQ(Profile().GetResource(rival->rate.Id), stake - rival->rate.Amount);
    ASSERT_TRUE(CompetitionRun::Drive());
    ASSERT_TRUE(Appears("RaceWin/Next"));
    GameRun::Wait(2);
    Save("duel_won");
    Press("RaceWin/Next");
    if (Appears("RaceRewardsLeague/Next")) {
        GameRun::Wait(1);
        Save("duel_rewards");
        Press("RaceRewardsLeague/Next");
    }
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_GT(Profile().GetResource("pvp_points"), points);
}

TEST_F(Competing, ASeasonPaysOnEveryBoardOnceItIsOver) {
    GameRun::Wait(1);
    Press("Compete/Open");
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("LeadersBoard/LeaderRow"));
    Press("LeadersBoard/Close");
    Press("Compete/Close");
    GameDateTime::Initialize(DateTime(2027, 2, 20, 13));
    GameRun::Wait(2);
    ASSERT_TRUE(SeasonBoards::IsPrizeWaiting());
    Press("Compete/Open");
    Save("compete_marked");
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("SeasonRewards"));
    GameRun::Wait(0.5f);
    Save("season_prize");
}

// For the eye: every dialog of this subsystem, in both languages.
TEST_F(Competing, EveryDialogReadsInBothLanguages) {
    for (int tongue : {LocalizationManager::English, LocalizationManager::Russian}) {
        LocalizationManager::Initialize(tongue);
        language = tongue == LocalizationManager::English ? "_en" : "_ru";
        Save("hub");
        Press("Compete/Open");
        Save("compete");
        Press("Compete/Championship");
        Save("championships");
        Press("ChampionshipTile");
        EXPECT_TRUE(Appears("ChampionshipLeadersBoard/LeaderRow"));
        GameRun::Wait(0.5f);
        Save("championship_leaders");
        Press("ChampionshipLeadersBoard/Next");
        Save("championship_car");
        Press("ChampionshipCarSelection/Next");
        Save("championship_prepare");
        Press("ChampionshipCarPrepare/Close");
        for (std::string dialog : {"ChampionshipCarSelection", "ChampionshipLeadersBoard", "ChampionshipDialog"})
            if (Player::Sees(dialog)) Press(dialog + "/Close");
        Press("Compete/Duels");
        EXPECT_TRUE(Appears("RivalTile"));
        GameRun::Wait(1);
        Save("duels");
        Press("RivalTile");
        Save("duel_prepare");
        Press("PvPCarPrepare/Close");
        Press("PvPrivals/Close");
        Press("Compete/Leaders");
        EXPECT_TRUE(Appears("LeadersBoard/LeaderRow"));
        GameRun::Wait(0.5f);
        Save("leaders");
        Press("LeadersBoard/Close");
        Press("Compete/Close");
    }
    language = "_en";
}
