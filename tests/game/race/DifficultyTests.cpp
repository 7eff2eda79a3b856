#include <gtest/gtest.h>

#include "game/data/GlobalData.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Game;

// `figures series` tells all margins; here is the one race that tells the most in the shortest time.
TEST(Difficulty, AStreakIsLostByWhoTouchesNothingAndAtStakeForWhoDrivesWell) {
    constexpr int Streak = 6;
    Figures::NewPlayer player;
    Figures::Result idle = Figures::Drive(Figures::SeriesRace(RaceOrigin::GhostRaces, Streak), Figures::Idle);
    EXPECT_LT(idle.margin, -2);
    Figures::Result good = Figures::Drive(Figures::SeriesRace(RaceOrigin::GhostRaces, Streak), Figures::GoodDriver());
    EXPECT_NEAR(good.margin, 0, 3);
    EXPECT_GT(good.margin, idle.margin + 2);
}

TEST(Difficulty, WhoObeysTheHintsUsesNitroAndWinsTheFirstRaceWithoutACrash) {
    constexpr float OwnTopSpeed = 44;
    Figures::NewPlayer player;
    auto race = RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User()));
    Figures::Result run = Figures::Drive(race, Figures::ObeyHints);
    EXPECT_TRUE(run.isWon);
    EXPECT_GT(run.margin, 0.5f);
    EXPECT_LT(run.hits, 3);
    EXPECT_GT(run.topSpeed, OwnTopSpeed + 3);
}
