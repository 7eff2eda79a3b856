#include "game/camera/CameraIdleAnimationDefault.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/core/ValueTypes.h"
#include "game/frame/Ease.h"

namespace Game {

FIELDS(CameraIdleAnimationDefault, totalTime, maxRange)

void CameraIdleAnimationDefault::ChangeSettings(Vector3 range, float seconds) {
    maxRange = range;
    totalTime = seconds;
}

void CameraIdleAnimationDefault::OnEnabled() {
    initial = start = end = Object().EulerAngles();
    time = totalTime;
}

void CameraIdleAnimationDefault::OnFrame() {
    time += Time::Delta();
    if (time >= totalTime) {
        auto aside = [](float most) { return Random::Aside(-most, most); };
        time = 0;
        start = end;
        end = initial + Vector3(aside(maxRange.x), aside(maxRange.y), aside(maxRange.z));
    }
    Object().SetRotation(Euler(Lerp(start, end, Ease::SineInOut(time / totalTime))));
}

}  // namespace Game
