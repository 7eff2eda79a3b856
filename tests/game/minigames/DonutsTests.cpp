#include <gtest/gtest.h>

#include <filesystem>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/input/Keys.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

void Save(const std::string& name) {
    std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures/race");
    Png::Save(*Screen::Picture()->ReadBack(), SOURCE_FOLDER "/build/pictures/race/" + name + ".png");
}

class DonutsTest : public testing::Test {
protected:
    void SetUp() override {
        EXPECT_TRUE(GameRun::ToHub());
        UiController::Instance()->ShowScreen(ScreenType::Donuts);
        ASSERT_TRUE(GameRun::Until([] { return Run().Phase() == RacePhase::Go; }));
    }
    static DonutsMinigameController& Run() { return *DonutsMinigameController::Instance(); }
    GameRun run;
};

TEST_F(DonutsTest, AreWonByWhoKeepsTheNeedleInTheGreenRange) {
    bool isHeld = false;
    int frames = 0;
    for (; frames < 3000 && Run().Phase() == RacePhase::Go; ++frames) {
        const DonutsCarControl& control = *Run().GetDonutsCarControl();
        float middle = (control.speedRangeIncrease.min + control.speedRangeIncrease.max) / 2;
        bool wanted = control.tachometerAngle < middle;
        if (wanted != isHeld) (isHeld = wanted) ? Player::Down("Gas") : Player::Up();
        Loop::Advance(0.03f);
        if (frames == 150) Save("donuts");
    }
    if (isHeld) Player::Up();
    EXPECT_EQ(Run().Phase(), RacePhase::AfterFinish);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DonutsWin/Next"); }));
    GameRun::Wait(0.5f);
    Save("donuts_won");
    EXPECT_EQ(GlobalData::UserProfile->UserProfileData->SeriesDonuts.Wins, 1);
    Player::Press("DonutsWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
}

TEST_F(DonutsTest, AreLostByWhoLetsGo) {
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("DonutsLoose/Next"); }, 10));
    EXPECT_EQ(GlobalData::UserProfile->UserProfileData->SeriesDonuts.Wins, 0);
}

}  // namespace
