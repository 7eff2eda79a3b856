#pragma once

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "game/data/GlobalData.h"
#include "game/debug/TestAds.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Storage.h"
#include "game/rules/ProfileDialogs.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/UiController.h"
#include "tests/support/DataPlace.h"
#include "tests/support/Player.h"

// The shipped configuration, a new player and the UI root, without a screen: dialogs and panels as the game opens them.
// Faults and warnings that nobody caught end the test as failures.
using namespace Game;

class GameUiTest : public testing::Test {
protected:
    GameUiTest() {
        Loop::Reset();
        Window::EnsureOpen();
        Window::Resize(1000, 563);
        GlobalData::LoadConfigurations(true);
        GlobalData::GameSettings = New<GameSettings>();
        LocalizationManager::Initialize(LocalizationManager::English);
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
        // The application manager stands still: it would start the whole game.
        Instantiate(Template::Parse("game", "game", R"(
            <object name="Game">
              <SettingsManager/><AudioController/><NetworkManager/><ApplicationManager enabled="false"/>
              <object name="Ui"><Canvas/><UiController AlwaysOverlayCanvas="Overlay"/></object>
              <object name="Overlay"><Canvas kind="Top"/></object>
            </object>)"));
        SettingsManager::ApplyAll(*GlobalData::GameSettings);
        callback = Log::AddCallback([this](auto& text, auto&, Log::Type type) {
            if (type != Log::Type::Log) problems += text + "\n";
        });
    }
    ~GameUiTest() override {
        EXPECT_EQ(problems, "");
        Log::RemoveCallback(callback);
        Input::Reset();
        Loop::Reset();
        LocalizationManager::Initialize(LocalizationManager::English);
        Dialogs = {};
        GlobalData::IsDebug = GlobalData::ShowDebugMenu = false;
        TestAds::Switch(false);
        GlobalData::UserProfile = nullptr;
        GlobalData::GameSettings = nullptr;
        GlobalData::Configurations = nullptr;
        Window::Resize(1280, 720);
    }

    static GameSettings& Settings() { return *GlobalData::GameSettings; }
    // What a next start would find.
    static GameSettings Written() {
        Ptr<GameSettings> live = GlobalData::GameSettings;
        GlobalData::LoadSettings({});
        GameSettings written = *GlobalData::GameSettings;
        GlobalData::GameSettings = live;
        return written;
    }
    template <class T = DialogController>
    static Hold<T> Open(const std::string& name) {
        auto dialog = UiController::Instance()->ShowDialog<T>(name);
        Player::Wait(0.1f);
        return dialog;
    }

    DataPlace place;
    std::string problems;

private:
    int callback = 0;
};
