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
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/race/RaceController.h"
#include "game/race/RaceStarter.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"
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
void Hold(Key key, bool isHeld) {
    Input::Inject({.kind = isHeld ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = key});
}
void Press(Key key) {
    Hold(key, true), Picture();
    Hold(key, false), Picture();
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

// `play` is what the player does at a glance.
void WatchRun(const std::string& name, ScreenType screen, const std::function<void()>& start,
              const std::function<void()>& play) {
    constexpr double Glance = 40;  // ms
    EmptyStage();
    UiController::Instance()->ShowScreen(ScreenType::Map);
    GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); });
    shots.clear(), event = Clock();
    start();
    Watch(name + ", until it is shown", [screen] { return GameRun::IsOn(screen); });
    const RaceRun& run = *RaceRun::Current();
    auto look = [&, last = 0.]() mutable {
        if (Clock() > last + Glance) last = Clock(), play();
    };
    Watch("  until GO", [&] { return look(), run.Phase() == RacePhase::Go; });
    Watch("  until the line", [&] { return look(), run.Phase() != RacePhase::Go; });
    Steer(0);
    Watch("  until its result", [] {
        return std::ranges::any_of(std::vector{"RaceWin", "RaceLoose", "DonutsWin", "DonutsLoose"},
                                   [](std::string result) { return Player::Sees(result + "/Next"); });
    });
    Watch("  its result", 2);
}

void WatchRace(const std::string& name, const Ptr<RaceData>& race) {
    Driver driver = race->IsTutorialEnabled         ? ObeyHints
                    : race->Type == RaceType::Drag  ? ShiftWell()
                    : race->Type == RaceType::Drift ? Swing
                                                    : GoodDriver();
    auto start = [&] { RaceStarter::Start([race] { return race; }, RaceKinds::Of(race->Origin).card); };
    WatchRun(name, ScreenType::Race, start, [&] {
        constexpr double Patience = 5e3;  // ms: the start is seen, then skipped
        RaceController& run = *RaceController::Instance();
        if (run.Phase() == RacePhase::Go)
            return Player::Sees("RaceStartLights/Go") ? Tap("RaceStartLights/Go") : driver(run);
        if (run.Phase() != RacePhase::Steady && Clock() > event + Patience) Press(Key::Space);
    });
}

void WatchRaces() {
    const Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    WatchRace("the first race", RaceGenerators::GenerateRaceTutorial(car));
    constexpr std::pair<const char*, RaceOrigin> Series[] = {
        {"a street race", RaceOrigin::CrowdRaces}, {"the next one", RaceOrigin::CrowdRaces},
        {"a ghost race", RaceOrigin::GhostRaces},  {"a race against time", RaceOrigin::TimeTrials},
        {"a drag race", RaceOrigin::DragRacers},   {"a drag race with bends", RaceOrigin::DragNRace},
        {"a drift train", RaceOrigin::DriftTrains}};
    for (auto& [name, origin] : Series) WatchRace(name, SeriesRace(origin, 3));
    PvpUtils::MakeOffer();
    Ptr<PvpSlot> rival = Profile().PvpSlots.front();
    PvpUtils::Start(rival);
    WatchRace("a duel", RaceGenerators::GeneratePvpRace(*rival, car));
}

// In the hub's scene, without a road.
void WatchMinigames() {
    Ptr<DonutsData> donuts = RaceGenerators::GenerateRaceDonuts();
    donuts->startMinigameNow = true;
    auto show = [](ScreenType screen, const ScreenData& run) {
        return [=] {
            SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
            UiController::Instance()->ShowScreen(screen, run);
        };
    };
    WatchRun("donuts", ScreenType::Donuts, show(ScreenType::Donuts, donuts), [] {
        const DonutsDrive& drive = DonutsMinigameController::Instance()->GetDonutsCarControl()->drive;
        Steer(drive.tachometerAngle < drive.Needle(0.5f));  // any key gives gas
    });
    WatchRun("a brake race", ScreenType::BrakeMinigame, show(ScreenType::BrakeMinigame, {}), [] {
        constexpr float Half = 0.55f, Braking = 1.75f;  // of full revs; seconds after the start
        BrakeRaceController& race = *BrakeRaceController::Instance();
        const bool isDriving = race.Phase() == RacePhase::Go;
        const bool isBraking = race.TrackTime() > Braking;
        Hold(Key::Up, isDriving ? !isBraking : race.PlayerControl()->startRevs < Half);
        Hold(Key::Down, isBraking);
    });
    Hold(Key::Up, false), Hold(Key::Down, false);
}

}  // namespace

// In a tiny window, since pixels are filled by others. The first start on a machine tells most: later ones find what
// its driver kept, unless MESA_SHADER_CACHE_DIR names an empty folder. What comes once and never again at the same
// place may be a virtual machine that stood still.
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
    WatchMinigames();
    WatchRaces();
}

}  // namespace Figures
