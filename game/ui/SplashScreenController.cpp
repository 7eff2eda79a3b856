#include "game/ui/SplashScreenController.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/Workers.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CarContextManager.h"
#include "game/ui/UiController.h"

namespace Game {

ENUM_VALUES(SplashScreenType, DEFAULT, GAME_LOAD, BLACK, RACE, RACE_DRAG_SERIES, RACE_DRIFT_SERIES, RACE_CROWD_SERIES,
            RACE_TIMETRIALS_SERIES, RIVALS_LOAD, CAR_SWITCH, RACE_GHOSTRACE_SERIES, RACE_DRAGNRACE_SERIES)
FIELDS(SplashScreenController)

namespace {

struct Kind {
    const char* path;
    bool cached;  // its template is kept between transitions
};
constexpr Kind kinds[] = {
    {"Ui/SplashScreenDefault", true},     {"Ui/SplashScreenGameLoad", false},   {"Ui/SplashScreenBlack", true},
    {"Ui/SplashScreen2", false},          {"Ui/SplashScreenRaceDragS", false},  {"Ui/SplashScreenRaceDriftS", false},
    {"Ui/SplashScreenRaceCrowdS", false}, {"Ui/SplashScreenRaceTimeS", false},  {"Ui/SplashScreenSeries", false},
    {"Ui/SplashScreenCarSwitch", false},  {"Ui/SplashScreenRaceGhostS", false}, {"Ui/SplashScreenRaceDragNRace", false},
};

// The overlay that another one covers. It goes also when the new one is hidden or replaced before it has come up.
struct Covered {
    Ref<SplashScreenAnimator> overlay;
    explicit Covered(Ref<SplashScreenAnimator> overlay) : overlay(overlay) {}
    Covered(const Covered&) = delete;
    ~Covered() {
        if (overlay) overlay->Object().Destroy();
    }
};

std::vector<std::weak_ptr<Tasks::Run>> WaitersFor(const Started<>& task) {
    auto run = task.operator co_await().run;
    return run ? run->waiters : std::vector<std::weak_ptr<Tasks::Run>>();
}

void UpdateCars() {
    if (CarContextManager::IsInstantiated()) CarContextManager::Instance()->UpdatePropertiesAllCars();
}

}  // namespace

SplashScreenAnimator& SplashScreenController::Open(SplashScreenType type) {
    if (static_cast<size_t>(type) >= std::size(kinds))
        throw RangeError("SplashScreenController has no row for " + EnumToText(type));
    const Kind& kind = kinds[static_cast<int>(type)];
    SceneObject& made = kind.cached ? ResourcesManager::InstantiateCachePrefab(Object(), kind.path)
                                    : ResourcesManager::InstantiatePrefab(Object(), kind.path);
    currentType = type;
    current = made.Get<SplashScreenAnimator>();
    hiding = {};
    transitions.clear();
    forgotten = 0;
    return *current;
}

Started<> SplashScreenController::ShowByType(SplashScreenType type, bool forced, ScreenData data) {
    if (current && (!forced || currentType == type)) return {};
    showing.Stop();  // it may still wait for its save
    showing = StartTask(Show(type, std::move(data)));
    return showing;
}

Task<> SplashScreenController::Show(SplashScreenType type, ScreenData data) {
    Ref<SplashScreenAnimator> previous = current;
    if (previous) previous->StopAllTasks();
    Ref<SplashScreenAnimator> shown = Open(type);
    Covered covered(previous);
    if (auto* content = shown->Find<SplashScreenContent>()) content->Initialize(data);
    onShow(*this);
    co_await shown->StartTask(shown->Show());
    if (Started<> work = workBelow ? workBelow() : Started<>()) {
        constexpr double Longest = 5;  // seconds: a save on a disk that hangs goes on beside the game
        double end = Time::Real() + Longest;
        co_await Until([&] { return work.Done() || Time::Real() > end; });
    } else
        co_await NextFrame();
    UpdateCars();
    transitions = WaitersFor(showing);
    // The dialog that wanted to go on from here was closed meanwhile.
    if (!transitions.empty() && !IsTransitionAlive()) Hide();
}

bool SplashScreenController::IsTransitionAlive() const {
    return std::ranges::any_of(transitions, [](auto& waiter) {
        auto run = waiter.lock();
        return run && !run->Over();
    });
}

// Whatever may have gone wrong below: a player must not sit before a cover that nobody takes away.
void SplashScreenController::OnFrame() {
    constexpr float Patience = 3, PatienceWithSetUp = 15, LongestFrame = 0.1f;  // seconds
    auto* ui = current && UiController::IsInstantiated() ? UiController::Instance() : nullptr;
    auto* screen = ui ? ui->GetCurrentScreen() : nullptr;
    bool isAtWork = !showing.Done() || !hiding.Done() || IsTransitionAlive() || Tasks::AreThreadsAtWork();
    if (!screen || isAtWork || ui->AlwaysOverlayCanvas->FindInChildren<DialogController>()) {  // asks on top of it
        forgotten = 0;
        return;
    }
    forgotten += std::min(Time::RealDelta(), LongestFrame);
    if (forgotten < (screen->IsInit() ? Patience : PatienceWithSetUp)) return;
    forgotten = 0;
    Log::Error("[SplashScreenController] nobody took the overlay away");
    if (screen->IsInit()) {
        Hide();
        return;
    }
    ui->CloseAllScreens();
    ui->ShowScreen(ScreenType::Map);
}

Started<> SplashScreenController::Hide() {
    if (!current) return {};
    if (hiding.Done()) hiding = StartTask(HideRoutine());
    return hiding;
}

// Screens go on with their set-up after it, also when another overlay comes up or the fade is cut short.
Task<> SplashScreenController::HideRoutine() {
    Ref<SplashScreenAnimator> hidden = current;
    hidden->StopAllTasks();
    onHide(*this);
    Started<> animation = hidden->StartTask(hidden->Hide());
    co_await Until([&] { return animation.Done(); });
    if (current != hidden) co_return;  // the new one takes it away
    if (hidden) hidden->Object().Destroy();
    current = nullptr;
}

void SplashScreenController::HideImmidiately() {
    if (!current) return;
    onHide(*this);
    current->Object().DestroyNow();
    current = nullptr;
}

void SplashScreenController::ShowGameLoad() {
    Open(SplashScreenType::GAME_LOAD).ShowAtOnce();
    UpdateCars();
}

}  // namespace Game
