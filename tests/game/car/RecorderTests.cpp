#include <filesystem>

#include "engine/files/Resources.h"
#include "game/car/CarInput.h"
#include "game/data/Config.h"
#include "game/debug/DebugTools.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "tests/game/race/RaceFixture.h"
#include "tests/support/Player.h"

using namespace Game;

TEST_F(RaceTest, WhatTheKeypadDoesInDebugModeBecomesAReplay) {
    auto roots = Resources::Roots();
    auto content = roots;
    content.insert(content.begin(), GameRun::Folder() + "content");
    std::filesystem::create_directories(content[0]);
    Resources::SetRoots(content);
    GlobalData::IsDebug = true;

    RaceController& race = Begin(Describe(0));
    race.SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    GameRun::Wait(1);
    Player::Press(Key::Keypad4);
    Player::Press(Key::Keypad8);
    GlobalData::IsDebug = false;
    Player::Press(Key::Keypad6);
    ASSERT_EQ(race.RaceActionRecords.Count(), 3);
    EXPECT_EQ(race.RaceActionRecords[0].action, CarAction::DownLeft);
    EXPECT_EQ(race.RaceActionRecords[1].action, CarAction::UpLeft);
    EXPECT_EQ(race.RaceActionRecords[2].action, CarAction::TapNitro);
    EXPECT_GT(race.RaceActionRecords[0].time, 0);

    DebugTools::SaveReplay();
    CarInput& input = *race.PlayerCar()->inputComp;
    ASSERT_FALSE(input.HasReplay());
    input.LoadReplay(ResourcesManager::ToPath(Config::REPLAYS_URI, "Saltmere", "saltmere_1", "recorded"));
    EXPECT_TRUE(input.HasReplay());
    Resources::SetRoots(roots);
}
