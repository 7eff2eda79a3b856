#include "game/camera/MenuCamera.h"

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/presentation/ScreenEffects.h"

namespace Game {

FIELDS(MenuCamera, sequenceDelay)

void MenuCamera::OnFrame() {
    const bool isTouched = Touches::Count() > 0;
    if (isTouched && isSequence && !isBusy) isWaking = true;
    if (!isTouched && !isSequence) isWaking = false;
    holdSequenceTimer = isTouched ? 0 : holdSequenceTimer + Time::Delta();
    if (!flight) flight = Scenes::FindFirst<MainMenuCameraPathManager>();
    if (isBusy || !flight) return;
    const bool isNearlyOver = !flight->IsPlaying || flight->Left() < 3 * Time::Delta();  // one picture is kept first
    if (!isSequence && holdSequenceTimer > sequenceDelay)
        StartTask(Switch(true));
    else if (isSequence && (isTouched || isNearlyOver))
        StartTask(Switch(false));
}

Task<> MenuCamera::Switch(bool toFlight) {
    constexpr float Fade = 0.3f;  // seconds
    isBusy = true;
    auto* last = Find<LastView>();
    if (last) {
        last->Keep();
        co_await NextFrame();
    }
    SetFlight(toFlight);
    auto* orbit = Find<OrbitCamera>();
    if (!toFlight && orbit) orbit->RotateToTypeId("default", false, true);
    if (last) {
        std::function<void(float)> fade = [last](float passed) { last->share = 1 - passed; };
        co_await CoroutineUtils::DoWithUpdate(Fade, fade);
        last->Forget();
    }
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
    if (auto* last = Find<LastView>()) last->Forget();
    isBusy = isWaking = false;
    holdSequenceTimer = 0;
}

}  // namespace Game
