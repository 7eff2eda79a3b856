#include "game/competition/PvPCarPlaceController.h"

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "engine/ui/Canvas.h"
#include "game/frame/MathUtils.h"
#include "game/presentation/MapSceneManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(PvPCarPlaceController, playerCarPosOffset, playerCarRotation, opponentCarPosOffset, opponentCarRotation,
       spawnAnimationCurve, runAnimationCurve, eye)

static CarVisualSettings Look() {
    CarVisualSettings look = SoftLamps;
    look.idleSmoke = true;
    return look;
}

void PvPCarPlaceController::SpawnPlayerCar(const Ptr<CarData>& car) {
    player.Spawn(car, Look(), Object(), "PvPMenuPlayerCar");
    UpdatePositions();
}
void PvPCarPlaceController::SpawnOpponentCar(const Ptr<CarData>& car) {
    opponent.Spawn(car, Look(), Object(), "PvPMenuOpponentCar");
    UpdatePositions();
}
void PvPCarPlaceController::CleanCarPlace() {
    player.Clean();
    opponent.Clean();
}

void PvPCarPlaceController::Put(const Ptr<GarageCar>& car, Vector3 offset, Vector3 rotation, float ahead) const {
    if (!car) return;
    car->sceneObject->SetLocalPosition(offset + Vector3(0, 0, ahead));
    car->sceneObject->SetLocalEuler(rotation);
}
void PvPCarPlaceController::UpdatePositions() {
    Put(player.Get(), playerCarPosOffset, playerCarRotation, 0);
    Put(opponent.Get(), opponentCarPosOffset, opponentCarRotation, 0);
}

void PvPCarPlaceController::OnLateFrame() {
    constexpr float View = 36;
    if (eye) eye->fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(View);
}

Task<> PvPCarPlaceController::Animate(AnimationCurve curve, bool both) {
    for (float time = 0; time < curve.Duration();) {
        time += Time::Delta();
        Put(opponent.Get(), opponentCarPosOffset, opponentCarRotation, curve.Evaluate(time));
        if (both) Put(player.Get(), playerCarPosOffset, playerCarRotation, curve.Evaluate(time));
        co_await NextFrame();
    }
}

namespace {

// The hub's panels and dialogs, out of sight until this ends.
class HiddenScreen {
public:
    HiddenScreen() : group(Group()) {
        if (group) group->SetAlpha(0);
        if (group) group->SetInteractable(false);
    }
    ~HiddenScreen() {
        if (group) group->SetAlpha(1);
        if (group) group->SetInteractable(true);
    }
    HiddenScreen(const HiddenScreen&) = delete;

private:
    static Ref<CanvasGroup> Group() {
        auto* screen = UiController::Instance()->GetCurrentScreen();
        if (!screen) return nullptr;
        auto* group = screen->Object().Find<CanvasGroup>();
        return group ? *group : screen->Object().Add<CanvasGroup>();
    }
    Ref<CanvasGroup> group;
};

}  // namespace

Task<> DuelFaceOff::Play(Ptr<CarData> own, Ptr<CarData> rival) {
    if (!MapSceneManager::IsInstantiated()) co_return;
    auto* splash = SplashScreenController::Instance();
    co_await splash->ShowByType(SplashScreenType::BLACK, true);
    {
        HiddenScreen hidden;
        MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::ARENA);
        Ref<PvPCarPlaceController> place = PvPCarPlaceController::Instance();
        place->SpawnPlayerCar(own);
        place->SpawnOpponentCar(rival);
        Started<> arrival = place->StartOpponentAnimation();  // while it is dark: he isn't there yet
        co_await splash->Hide();
        co_await Until([&] { return Touches::Count() > 0 || arrival.Done(); });
        if (arrival.Done()) {
            constexpr float NightFall = 0.2f;  // seconds, in which they still roll
            const double end = Time::Game() + place->runAnimationCurve.Duration() - NightFall;
            place->StartRunAnimation();
            co_await Until([&] { return Touches::Count() > 0 || Time::Game() > end; });
        }
        co_await splash->ShowByType(SplashScreenType::DEFAULT, true);
        MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::MAP);
    }
}

}  // namespace Game
