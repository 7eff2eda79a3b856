#include <gtest/gtest.h>

#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Game;

// `figures series` tells all margins; here is the one race that tells the most in the shortest time.
TEST(Difficulty, AStreakIsLostByWhoTouchesNothingAndKeptByWhoDrivesWell) {
    constexpr int Streak = 6;
    Figures::NewPlayer player;
    Figures::Result idle = Figures::Drive(Figures::SeriesRace(RaceOrigin::GhostRaces, Streak), Figures::Idle);
    EXPECT_LT(idle.margin, -1);
    Figures::Result good = Figures::Drive(Figures::SeriesRace(RaceOrigin::GhostRaces, Streak), Figures::GoodDriver());
    EXPECT_TRUE(good.isWon) << good.margin;
    EXPECT_GT(good.margin, idle.margin + 2);
}
