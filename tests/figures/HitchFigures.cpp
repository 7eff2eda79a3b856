#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/Input.h"
#include "engine/input/Player.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/race/RaceController.h"
#include "game/ui/DialogController.h"
#include "game/ui/SplashScreenController.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Races.h"
#include "tests/support/Career.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

struct Shot {
    double at, work, real;  // ms: since the event, of the main thread's processor, until it was there
    bool isCovered;
    std::string step;
};
std::vector<Shot> shots;
double event = 0;
int least = 30;  // ms of work that are told

double Clock() { return Device::SecondsSinceStart() * 1e3; }
double Work() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return static_cast<double>(used.tv_sec) * 1e3 + static_cast<double>(used.tv_nsec) * 1e-6;
}
bool HasCard() { return SplashScreenController::Instance()->IsActive(); }

// In real time: what other threads load ahead is there as early as for a player.
void Picture() {
    constexpr double Length = 1000 / 60.;
    static double last = Clock();
    const double begun = Clock(), work = Work();
    const bool wasCovered = HasCard();
    Loop::Advance(static_cast<float>((begun - last) / 1e3));
    last = begun;
    auto longest = std::ranges::max_element(Loop::Timings(), {}, &Loop::Timing::seconds);
    shots.push_back({begun - event, Work() - work, Clock() - begun, wasCovered && HasCard(), longest->name});
    std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(Length - (Clock() - begun)));
}

// Plays until then, and tells which pictures since the last event took long.
void Watch(const std::string& what, const std::function<bool()>& isOver) {
    constexpr double Longest = 200e3;
    do Picture();
    while (!isOver() && Clock() < event + Longest);
    std::ranges::nth_element(shots, shots.begin() + shots.size() / 2, {}, &Shot::work);
    std::printf("  %-34s %4zu pictures of %4.1f ms\n", what.c_str(), shots.size(), shots[shots.size() / 2].work);
    std::ranges::sort(shots, {}, &Shot::at);
    for (auto& shot : shots)
        if (shot.work >= least)
            std::printf("    after %6.2f s %5.0f ms, %5.0f until it was there, most in \"%s\"%s\n", shot.at / 1e3,
                        shot.work, shot.real, shot.step.c_str(), shot.isCovered ? ", behind a card" : "");
    std::fflush(stdout);
    shots.clear();
    event = Clock();
}
void Watch(const std::string& what, double seconds) {
    Watch(what, [seconds] { return Clock() > event + seconds * 1e3; });
}

void Finger(InputEvent::Kind kind, Vector2 place) {
    Input::Inject({.kind = kind, .position = place});
    Picture();
}
void Tap(const std::string& name) {
    Vector2 place = Player::PlaceOf(name);
    Finger(InputEvent::Kind::FingerDown, place);
    Finger(InputEvent::Kind::FingerUp, place);
}

void Scroll() {
    const Vector2 size(Window::Width(), Window::Height()), middle = size * 0.5f;
    for (int pull = 0; pull < 8; ++pull) {
        Finger(InputEvent::Kind::FingerDown, middle);
        for (int i = 1; i <= 10; ++i) Finger(InputEvent::Kind::FingerMove, middle + Vector2(0, size.y * 0.04f * i));
        Finger(InputEvent::Kind::FingerUp, middle);
    }
    Watch("  its list", 1);
}

void WatchHub() {
    const std::vector<const char*> doors[] = {{"Map/CompeteButton/Open", "Ways/Leaders"},
                                              {"Map/CompeteButton/Open", "Ways/Duels"},
                                              {"Map/CompeteButton/Open", "Ways/Championship"},
                                              {"Map/AllCards"},
                                              {"Tabs/Cars"},
                                              {"Tabs/Missions"},
                                              {"Tabs/Market"},
                                              {"Tabs/Profile"},
                                              {"ProfileAndLeaguePanel/League"},
                                              {"Map/Choose"}};
    for (auto& door : doors)
        for (const char* time : {"", ", again"}) {
            for (auto* name : door) Tap(name), Watch(std::string(name) + time, 1.5);
            if (!*time) Scroll();
            for (auto* dialog : Scenes::FindAll<DialogController>()) dialog->Close(false);
            Watch("  closed", 0.5);
        }
    SaveGame();
    Watch("a save", 0.5);
}

void WatchRace(const std::string& name, RaceOrigin series, const Driver& driver) {
    EmptyStage();
    shots.clear(), event = Clock();
    UiController::Instance()->ShowScreen(ScreenType::Race, SeriesRace(series, 3));
    Watch(name + ", behind its card", [] { return GameRun::IsOn(ScreenType::Race); });
    RaceController& race = *RaceController::Instance();
    Watch("  until GO", [&] {
        if (Clock() > event + 5e3 && race.Phase() < RacePhase::Steady) Player::Press(Key::Space);
        return race.Phase() == RacePhase::Go;
    });
    if (Player::Sees("RaceStartLights/Go")) Tap("RaceStartLights/Go");
    Watch("  until the line", [&, last = 0.]() mutable {
        constexpr double Glance = 40;  // ms
        if (Clock() > last + Glance) driver(race), last = Clock();
        return race.Phase() != RacePhase::Go;
    });
    Steer(0);
    Watch("  until its result", [] { return Player::Sees("RaceWin/Next") || Player::Sees("RaceLoose/Next"); });
    Watch("  its result", 2);
}

}  // namespace

// In a tiny window, since pixels are filled by others. The first start on a machine tells most: later ones find there
// what its driver kept.
void PrintHitches(int milliseconds) {
    if (milliseconds) least = milliseconds;
    GameRun run;
    Window::Resize(160, 90);
    Screen::DrawWhenRead(false);
    GameRun::ToHub();
    Career::Reach(GlobalData::Configurations->Levels.Count());
    shots.clear(), event = Clock();
    Watch("the hub", 3);
    WatchHub();
    WatchRace("a street race", RaceOrigin::CrowdRaces, GoodDriver());
    WatchRace("the next one", RaceOrigin::CrowdRaces, GoodDriver());
    WatchRace("a drag race", RaceOrigin::DragRacers, ShiftWell());
    WatchRace("a drift train", RaceOrigin::DriftTrains, Swing);
}

}  // namespace Figures
