#include "game/camera/MenuCamera.h"

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/presentation/ScreenOverlay2.h"

namespace Game {

FIELDS(MenuCamera, sequenceDelay)

static constexpr float Fade = 0.1f;  // seconds each way

void MenuCamera::OnFrame() {
    const bool isTouched = Touches::Count() > 0;
    if (isTouched && isSequence && !isBusy) isWaking = true;
    if (!isTouched && !isSequence) isWaking = false;
    holdSequenceTimer = isTouched ? 0 : holdSequenceTimer + Time::Delta();
    if (!flight) flight = Scenes::FindFirst<MainMenuCameraPathManager>();
    if (isBusy || !flight) return;
    const bool isNearlyOver = !flight->IsPlaying || flight->Left() < Fade + 2 * Time::Delta();  // dark when it ends
    if (!isSequence && holdSequenceTimer > sequenceDelay)
        StartTask(Switch(true));
    else if (isSequence && (isTouched || isNearlyOver))
        StartTask(Switch(false));
}

Task<> MenuCamera::Switch(bool toFlight) {
    isBusy = true;
    auto* cover = Find<ScreenOverlay2>();
    std::function<void(float)> darker = [cover](float share) { cover->intensity = share; };
    if (cover) co_await CoroutineUtils::DoWithUpdate(Fade, darker);
    SetFlight(toFlight);
    auto* orbit = Find<OrbitCamera>();
    if (!toFlight && orbit) orbit->RotateToTypeId("default", false, true);
    std::function<void(float)> lighter = [cover](float share) { cover->intensity = 1 - share; };
    if (cover) co_await CoroutineUtils::DoWithUpdate(Fade, lighter);
    isBusy = false;
}

void MenuCamera::SetFlight(bool on) {
    constexpr float ShortestFlight = 3;  // seconds
    isSequence = on;
    holdSequenceTimer = 0;
    const bool isNew = flight && flight->Left() < ShortestFlight;
    EventManager::DispatchEvent(MainMenuCameraPathEvent(!on     ? CameraPathPhase::Pause
                                                        : isNew ? CameraPathPhase::Play
                                                                : CameraPathPhase::Resume));
}

void MenuCamera::OnDisabled() {
    if (isSequence) SetFlight(false);
    if (auto* cover = Find<ScreenOverlay2>()) cover->intensity = 0;
    isBusy = isWaking = false;
    holdSequenceTimer = 0;
}

}  // namespace Game
