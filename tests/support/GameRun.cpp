#include "tests/support/GameRun.h"

#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/core/Workers.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/DataFolder.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PointerRouter.h"
#include "game/data/GlobalData.h"
#include "game/frame/CacheManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

std::string GameRun::Folder() {
    return (std::filesystem::temp_directory_path() / ("four-lanes-west-" + std::to_string(getpid()))).string() + "/";
}

GameRun::GameRun(Data data) {
    if (data == Data::Fresh) std::filesystem::remove_all(Folder());
    DataFolder::Set(Folder().substr(0, Folder().size() - 1));
    Loop::Reset();
    Input::Reset();
    PointerRouter::Reset();
    GlobalData::UserProfile = nullptr;
    GlobalData::Configurations = nullptr;
    GlobalData::GameSettings = nullptr;
    CacheManager::Clear();
    LocalizationManager::Initialize(LocalizationManager::English);
    Window::EnsureOpen();
    Window::Resize(1280, 720);
    Screen::DrawWhenRead(true);
    Scenes::Load("Main");
}

GameRun::~GameRun() {
    Loop::Reset();
    LocalizationManager::Initialize(LocalizationManager::English);  // tests without a run expect it
    DataFolder::Set("");
}

static void Play() {
    Loop::Advance(GameRun::frame);
    if (Tasks::AreThreadsAtWork()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

// Frames that nobody looks at are quick, and a busy machine's other threads slow: their time isn't the game's.
bool GameRun::Until(const std::function<bool()>& condition, float seconds) {
    for (float time = 0; !condition(); Play()) {
        if (time >= seconds) return false;
        if (!Tasks::AreThreadsAtWork()) time += frame;
    }
    return true;
}

void GameRun::Wait(float seconds) {
    for (float time = 0; time < seconds; time += frame) Play();
    while (Tasks::AreThreadsAtWork()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

bool GameRun::IsOn(ScreenType screen) {
    if (!UiController::IsInstantiated() || !SplashScreenController::IsInstantiated()) return false;
    auto* current = UiController::Instance()->GetCurrentScreen();
    // Who waits for what follows a claim doesn't watch its show.
    if (screen != ScreenType::CarClaim && current && current->Type == ScreenType::CarClaim &&
        !SplashScreenController::Instance()->IsActive() && Player::Sees("CarClaim/Leave"))
        Player::Press("CarClaim/Leave");
    // Who waits for the hub leaves the styling of his first car as it is, as if the game had ended there.
    if (screen == ScreenType::Map && current && current->Type == ScreenType::TutorialFirstClaimCar &&
        current->IsInit()) {
        UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
        return false;
    }
    return current && current->Type == screen && current->IsInit() && !SplashScreenController::Instance()->IsActive();
}

bool GameRun::Claim() {
    if (!Until([] { return IsOn(ScreenType::CarClaim); })) return false;
    if (!Until([] { return Player::Sees("CarClaim/Leave"); })) return false;
    Player::Press("CarClaim/Leave");
    return Until([] { return !IsOn(ScreenType::CarClaim) && !SplashScreenController::Instance()->IsActive(); });
}

bool GameRun::ToHub() {
    if (!Claim()) return false;
    // He would paint it now, and race.
    if (!IsOn(ScreenType::Map)) UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
    return Until([] { return IsOn(ScreenType::Map); });
}
