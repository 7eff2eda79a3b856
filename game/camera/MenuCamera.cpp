#include "game/camera/MenuCamera.h"

#include <utility>

#include "engine/core/Time.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/EventManager.h"
#include "game/presentation/ScreenOverlay2.h"

namespace Game {

FIELDS(MenuCamera, sequenceDelay)

void MenuCamera::OnFrame() {
    const auto* orbit = Find<OrbitCamera>();
    const bool isTouched = orbit && orbit->IsTouched();
    holdSequenceTimer = isTouched || !allowSequence ? 0 : holdSequenceTimer + Time::Delta();
    if (isBusy || (isSequence ? !isTouched : holdSequenceTimer <= sequenceDelay)) return;
    if (!isSequence) flight = Scenes::FindFirst<MainMenuCameraPathManager>();
    if (flight) StartTask(Switch(!isSequence));
}

void MenuCamera::SetTarget(SceneObject& car, Vector3 size) {
    auto& orbit = Object().Get<OrbitCamera>();
    orbit.Show(car, size);
    orbit.Level();
    allowSequence = true;
    holdSequenceTimer = 0;
    Land();
}

void MenuCamera::AllowSequenceSwitch(bool value) {
    if (std::exchange(allowSequence, value) != value) Land();
}

void MenuCamera::Land() {
    if (!IsFlying()) return;
    StopAllTasks();
    StartTask(Switch(false));
}

Task<> MenuCamera::Switch(bool toFlight) {
    isBusy = true;
    if (isSequence != toFlight) {
        co_await Fade(1);
        SetFlight(toFlight);
        if (auto* orbit = Find<OrbitCamera>(); orbit && !toFlight) orbit->RotateToTypeId("default", false, true);
    }
    co_await Fade(0);
    isBusy = false;
}

// On from where another one was stopped.
Task<> MenuCamera::Fade(float to) {
    constexpr float Speed = 10;  // a second
    for (Ref<ScreenOverlay2> cover = Find<ScreenOverlay2>(); cover && cover->intensity != to;) {
        co_await NextFrame();
        cover->intensity = MoveTowards(cover->intensity, to, Speed * Time::Delta());
    }
}

void MenuCamera::SetFlight(bool on) {
    isSequence = on;
    holdSequenceTimer = 0;
    EventManager::DispatchEvent(MainMenuCameraPathEvent(on ? CameraPathPhase::Resume : CameraPathPhase::Pause));
}

void MenuCamera::OnDisabled() {
    if (isSequence) SetFlight(false);
    if (auto* cover = Find<ScreenOverlay2>()) cover->intensity = 0;
    isBusy = false;
    holdSequenceTimer = 0;
}

}  // namespace Game
