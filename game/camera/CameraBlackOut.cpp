#include "game/camera/CameraBlackOut.h"

#include "engine/scene/Scene.h"
#include "game/frame/CoroutineUtils.h"
#include "game/presentation/ScreenOverlay2.h"

namespace Game {

FIELDS(CameraBlackOut, BleachAnimationTime)

CameraBlackOut* CameraBlackOut::Find() { return Scenes::FindFirst<CameraBlackOut>(); }

void CameraBlackOut::Cover(float intensity) { Object().Get<ScreenOverlay2>().intensity = intensity; }

Task<> CameraBlackOut::BlackOutWait(bool isReversed) {
    std::function<void(float)> fade = [this, isReversed](float share) { Cover(isReversed ? 1 - share : share); };
    co_await CoroutineUtils::DoWithUpdate(BleachAnimationTime, fade);
}
void CameraBlackOut::BlackOut(bool isReversed) {
    StopAllTasks();
    StartTask(BlackOutWait(isReversed));
}
void CameraBlackOut::BlackOutInstant(bool isReversed) {
    StopAllTasks();
    Cover(isReversed ? 0.f : 1.f);
}

}  // namespace Game
