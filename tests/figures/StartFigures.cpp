#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/draw/Window.h"
#include "engine/files/DataFolder.h"
#include "engine/input/Device.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/race/RaceController.h"
#include "game/start/PlayFrame.h"
#include "game/ui/SplashScreenController.h"
#include "tests/figures/Figures.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// Since the process began, which was before any of its own code.
double Now() {
    static const double before = [] {
        std::ifstream file("/proc/self/stat");
        std::string field;
        for (int i = 0; i < 22; ++i) file >> field;
        timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9 -
               std::stod(field) / static_cast<double>(sysconf(_SC_CLK_TCK)) - Device::SecondsSinceStart();
    }();
    return before + Device::SecondsSinceStart();
}

int Megabytes(const std::string& what) {
    std::ifstream file("/proc/self/status");
    for (std::string word; file >> word;)
        if (int kilobytes = 0; word == what + ":" && file >> kilobytes) return kilobytes / 1000;
    return 0;
}

// Plays on until then; the longest frame of the time, in ms.
double Until(const std::function<bool()>& condition) {
    const double start = Now();
    double longest = 0;
    while (!condition()) {
        double begun = Now();
        if (begun > start + 60) throw std::runtime_error("waited in vain");
        PlayFrame();
        longest = std::max(longest, (Now() - begun) * 1e3);
    }
    return longest;
}

// The first seconds of a screen, when what was put off would be done.
void Tell(const char* what, double seconds) {
    double shown = Now(), longest = Until([&] { return Now() > shown + 5; });
    std::printf("  %-26s %5.2f s, then no frame longer than %3.0f ms; %d MB, until now at most %d\n", what, seconds,
                longest, Megabytes("VmRSS"), Megabytes("VmHWM"));
    std::fflush(stdout);
}

bool IsCovered() { return SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive(); }

}  // namespace

// In real time. The first run sets a player up; what counts are the next ones.
void PrintStart(int) {
    DataFolder::Set((std::filesystem::temp_directory_path() / "four-lanes-west-start").string());
    Window::EnsureOpen();
    Scenes::Load("Main");
    Until(IsCovered);
    std::printf("  %-26s %5.2f s\n", "the first picture", Now());
    Until([] { return GameRun::IsOn(ScreenType::Map) || GameRun::IsOn(ScreenType::CarClaim); });
    if (GameRun::IsOn(ScreenType::CarClaim)) {
        GameRun::ToHub();
        std::printf("  a player is set up: call it again\n");
    } else {
        Tell("the hub", Now());
        double asked = Now();
        Player::Press("Race");
        Until([] { return RaceController::IsInstantiated() && RaceController::Instance()->PlayerCar(); });
        std::printf("  %-26s %5.2f s\n", "a race, behind its card", Now() - asked);
        Until([] { return GameRun::IsOn(ScreenType::Race); });
        Tell("a race, without its card", Now() - asked);
        Loop::Pause(true), Loop::Pause(false);  // as if the player had looked at something else
        Until([] { return Player::Sees("Pause/Leave"); });
        Player::Press("Pause/Leave");
        Until([] { return Player::Sees("RaceLoose/Next"); });
        asked = Now();
        Player::Press("RaceLoose/Next");
        Until([] { return GameRun::IsOn(ScreenType::Map); });
        Tell("back in the hub", Now() - asked);
    }
    Loop::Quit();
    Loop::Reset();
}

}  // namespace Figures
