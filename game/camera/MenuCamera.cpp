#include "game/camera/MenuCamera.h"

#include "engine/core/Time.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/presentation/ScreenOverlay2.h"

namespace Game {

FIELDS(MenuCamera, sequenceDelay)

void MenuCamera::OnFrame() {
    const auto* orbit = Find<OrbitCamera>();
    const bool isTouched = orbit && orbit->IsTouched();
    holdSequenceTimer = isTouched ? 0 : holdSequenceTimer + Time::Delta();
    if (isBusy || (isSequence ? !isTouched : holdSequenceTimer <= sequenceDelay)) return;
    if (!isSequence) flight = Scenes::FindFirst<MainMenuCameraPathManager>();
    if (flight) StartTask(Switch(!isSequence));
}

void MenuCamera::SetTarget(SceneObject& car, Vector3 size) {
    auto& orbit = Object().Get<OrbitCamera>();
    orbit.Show(car, size);
    orbit.Level();
    holdSequenceTimer = 0;
    if (!IsFlying()) return;
    StopAllTasks();
    StartTask(Switch(false));
}

Task<> MenuCamera::Switch(bool toFlight) {
    constexpr float Fade = 0.1f;  // seconds
    isBusy = true;
    std::function<void(float)> cover = [this](float passed) { Cover(passed); };
    co_await CoroutineUtils::DoWithUpdate(Fade, cover);
    SetFlight(toFlight);
    if (auto* orbit = Find<OrbitCamera>(); orbit && !toFlight) orbit->RotateToTypeId("default", false, true);
    std::function<void(float)> uncover = [this](float passed) { Cover(1 - passed); };
    co_await CoroutineUtils::DoWithUpdate(Fade, uncover);
    isBusy = false;
}

void MenuCamera::Cover(float share) {
    if (auto* cover = Find<ScreenOverlay2>()) cover->intensity = share;
}

void MenuCamera::SetFlight(bool on) {
    isSequence = on;
    holdSequenceTimer = 0;
    EventManager::DispatchEvent(MainMenuCameraPathEvent(on ? CameraPathPhase::Resume : CameraPathPhase::Pause));
}

void MenuCamera::OnDisabled() {
    if (isSequence) SetFlight(false);
    Cover(0);
    isBusy = false;
    holdSequenceTimer = 0;
}

}  // namespace Game
