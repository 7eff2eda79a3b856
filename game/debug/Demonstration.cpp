#include "game/debug/Demonstration.h"

#include <filesystem>
#include <functional>
#include <iostream>
#include <stdexcept>
#include <thread>

#include "engine/core/LoadingMemory.h"
#include "engine/core/Log.h"
#include "engine/core/Workers.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

namespace {

// Frames until it is true. Nobody draws them, so they are quick: while other threads save and load, which takes seconds
// on a busy disk, each counts only as long as it lasts.
void Until(const char* what, const std::function<bool()>& condition) {
    constexpr float Frame = 1 / 30.f, Rest = 0.001f, Longest = 120;
    for (float time = 0; !condition(); time += Tasks::AreThreadsAtWork() ? Rest : Frame) {
        if (time > Longest) throw std::runtime_error(std::string("waited in vain for ") + what);
        if (Loop::Quitting()) throw std::runtime_error("asked to end");
        Loop::Advance(Frame);
        std::this_thread::sleep_for(std::chrono::duration<float>(Rest));
    }
}

bool IsOn(ScreenType type) {
    if (!UiController::IsInstantiated() || !SplashScreenController::IsInstantiated()) return false;
    auto* screen = UiController::Instance()->GetCurrentScreen();
    return screen && screen->Type == type && screen->IsInit() && !SplashScreenController::Instance()->IsActive();
}

}  // namespace

void Demonstration::Picture(const std::string& name) {
    std::string path = folder + "/" + name + ".png";
    Png::Save(*Screen::Picture()->ReadBack(), path);
    std::cout << path << std::endl;
    LoadingMemory::GiveBack();  // what is seen the first time takes much for a moment
}

void Demonstration::Play() {
    Until("the cover",
          [] { return SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive(); });
    Loop::Advance(1 / 30.f);
    std::cout << "first picture after " << Device::SecondsSinceStart() << " s\n";
    Picture("1-start");
    Until("the first car", [] { return IsOn(ScreenType::CarClaim); });
    std::cout << "first screen after " << Device::SecondsSinceStart() << " s\n";
    Picture("2-first-car");
    Until("the end of its show", [] { return Player::Sees("CarClaim/Leave"); });
    Player::Press("CarClaim/Leave");
    Until("the styling of the first car", [] { return IsOn(ScreenType::TutorialFirstClaimCar); });
    for (const char* then : {"NextStep", "NextStep"}) {
        Player::Press("Following");
        Player::Press(then);
    }
    Player::Press("Following");
    Player::Wait(0.5f);
    Picture("3-styling");
    Player::Press("FirstRace");
    Race();
    Until("the hub", [] { return IsOn(ScreenType::Map); });
    Player::Wait(1.5f);
    Picture("7-hub");
    Minigames();
    Player::Wait(3);  // prizes fly to their counters

    Player::Press("Tabs/Profile");
    Player::Wait(0.5f);
    Picture("10-profile");
    Player::Press("UserProfile/Settings");
    Player::Wait(0.5f);
    Picture("11-settings");
}

void Demonstration::Minigames() {
    Player::Press("Choose");
    Player::Wait(0.5f);
    Player::Press("SelectRace/Donuts");
    Until("donuts", [] { return IsOn(ScreenType::Donuts); });
    Player::Wait(3.5f);  // up to its circle, and once round
    Picture("8-donuts");
    Until("the end of the donuts", [] { return Player::Sees("DonutsLoose/Next"); });
    Player::Press("DonutsLoose/Next");
    Until("the races", [] { return IsOn(ScreenType::Map) && Player::Sees("SelectRace/Brake"); });
    Player::Wait(0.5f);
    Player::Press("SelectRace/Brake");
    Until("the brake race", [] { return IsOn(ScreenType::BrakeMinigame); });
    Player::Down("Gas");
    Until("its green light", [] { return Player::Sees("BrakeMinigame/Racing"); });
    Player::Wait(2);
    Picture("9-start-and-stop");
    Player::Up();
    Until("its result", [] { return Player::Sees("RaceWin/Next") || Player::Sees("RaceLoose/Next"); });
    Player::Wait(0.5f);
    Player::Press("Next");
    Until("the hub", [] { return IsOn(ScreenType::Map); });
}

// The first race shows how to drive, and goes on when the player has done it.
void Demonstration::Race() {
    constexpr struct {
        const char* name;
        Key key;
    } Hints[] = {{"LeftTurnTutorial", Key::Left},
                 {"RightTurnTutorial", Key::Right},
                 {"NitroTutorial", Key::Up},
                 {"DriftTutorialLeft", Key::PadLeftShoulder},
                 {"DriftTutorialRight", Key::PadRightShoulder},
                 {"DriftHoldRightTutorial", Key::Right}};
    Until("the race", [] { return IsOn(ScreenType::Race); });
    int pictures = 0;
    Until("the result", [&] {
        for (auto& hint : Hints) {
            if (!Player::Sees(hint.name)) continue;
            Player::Wait(0.3f);
            if (++pictures <= 3) Picture("4-race-" + std::to_string(pictures));
            Player::Press(hint.key);
            Player::Wait(0.3f);
        }
        return Player::Sees("RaceWin/Next") || Player::Sees("RaceLoose/Next");
    });
    Player::Wait(1.5f);
    Picture("5-result");
    Player::Press("Next");
    Player::Wait(1.5f);
    if (!Player::Sees("RaceRewardsLeague")) return;
    Picture("6-prizes");
    Player::Press("RaceRewardsLeague/Next");
}

int Demonstration::Run() {
    std::error_code fault;
    std::filesystem::create_directories(folder, fault);
    if (fault) {
        std::cerr << folder << " can't be made: " << fault.message() << "\n";
        return 1;
    }
    Screen::DrawWhenRead(true);  // without a graphics card the others would take most of the time
    int faults = 0;
    int callback = Log::AddCallback([&](auto&, auto&, Log::Type type) { faults += type == Log::Type::Exception; });
    try {
        Play();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        ++faults;
        try {
            if (!Loop::Quitting()) Picture("fault");
        } catch (const std::exception&) {
            // On a full disk it is told already.
        }
    }
    Log::RemoveCallback(callback);
    return faults ? 1 : 0;
}

}  // namespace Game
