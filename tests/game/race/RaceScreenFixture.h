#pragma once

#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "game/ui/UiController.h"
#include "tests/game/race/RaceFixture.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

// A race as the player sees it: opened by its screen, with cutscenes, lights, panels and results.
class RaceScreenFixture : public RaceTest {
protected:
    RaceScreenFixture() {
        Engine::Window::Resize(320, 180);
        callback = Engine::Log::AddCallback([this](auto& text, auto&, Engine::Log::Type type) {
            if (type == Engine::Log::Type::Exception) faults += text + "\n";
        });
    }
    ~RaceScreenFixture() override {
        Engine::Log::RemoveCallback(callback);
        Engine::Window::Resize(1280, 720);
        EXPECT_EQ(faults, "");
    }

    static void Open(const Game::Ptr<Game::RaceData>& race) {
        Game::UiController::Instance()->ShowScreen(Game::ScreenType::Race, race);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(Game::ScreenType::Race); }));
    }
    static void Abandon() {  // whatever it has come to
        Game::UiController::Instance()->CloseAllScreens();
        Game::UiController::Instance()->ShowScreen(Game::ScreenType::Map);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(Game::ScreenType::Map); }));
    }
    static Game::RacePhase Phase() { return Game::RaceController::Instance()->Phase(); }
    static bool Reaches(Game::RacePhase phase, float seconds = 30) {
        return GameRun::Until([phase] { return Phase() == phase; }, seconds);
    }
    // Most of the road is left out.
    static void GoNearFinish() {
        Game::CarControl& player = *Game::RaceController::Instance()->PlayerCar()->controlComp;
        player.SetPositionAndRotation(player.finishTime - 0.01f);
    }
    static void Save(const std::string& name) { Looks::Save("race/" + name); }

    std::string faults;  // of frames, which go on
    int callback = 0;
};
