#include "game/ui/SplashScreenController.h"

#include "engine/core/Errors.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CarContextManager.h"
#include "game/start/ApplicationManager.h"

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

void UpdateCars() {
    if (CarContextManager::IsInstantiated()) CarContextManager::Instance()->UpdatePropertiesAllCars();
}

}  // namespace

SplashScreenAnimator& SplashScreenController::Open(SplashScreenType type) {
    const Kind& kind = kinds[static_cast<int>(type)];
    SceneObject& made = kind.cached ? ResourcesManager::InstantiateCachePrefab(Object(), kind.path)
                                    : ResourcesManager::InstantiatePrefab(Object(), kind.path);
    currentType = type;
    current = made.Get<SplashScreenAnimator>();
    return *current;
}

Started<> SplashScreenController::ShowByType(SplashScreenType type, bool forced, ScreenData data) {
    if (current && (!forced || currentType == type)) return {};
    return StartTask(Show(type, std::move(data)));
}

Task<> SplashScreenController::Show(SplashScreenType type, ScreenData data) {
    Ref<SplashScreenAnimator> previous = current;
    if (previous) previous->StopAllTasks();
    Ref<SplashScreenAnimator> shown = Open(type);
    Covered covered(previous);
    if (auto* content = shown->Find<SplashScreenContent>()) content->Initialize(data);
    onShow(*this);
    Started<> animation = shown->StartTask(shown->Show());
    co_await animation;
    auto* application = ApplicationManager::Instance();
    if (application && application->IsNeedSave())
        co_await application->SaveAndSyncronizeShedulled();
    else
        co_await NextFrame();
    UpdateCars();
}

Started<> SplashScreenController::Hide() {
    if (!current) return {};
    return StartTask(HideRoutine());
}

Task<> SplashScreenController::HideRoutine() {
    Ref<SplashScreenAnimator> hidden = current;
    hidden->StopAllTasks();
    onHide(*this);
    Started<> animation = hidden->StartTask(hidden->Hide());
    co_await animation;
    if (hidden) hidden->Object().Destroy();
    if (current == hidden) current = nullptr;  // another one may have come up meanwhile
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
