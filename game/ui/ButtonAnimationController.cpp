#include "game/ui/ButtonAnimationController.h"

#include "game/frame/CoroutineUtils.h"

namespace Game {

FIELDS(ButtonAnimationController, startWithOpenAnimation, animationTime, idleAnimationTime, minScale, middleScale,
       maxScale, closeAnimationTime, delayAfterClose)

void ButtonAnimationController::OnEnabled() { StartTask(Animate()); }

Task<> ButtonAnimationController::Animate() {
    if (startWithOpenAnimation) {
        Object().SetLocalScale({0, 0, 1});
        co_await ScaleTo(middleScale, animationTime);
    }
    while (idleAnimationTime > 0) {
        co_await ScaleTo(maxScale, idleAnimationTime);
        co_await ScaleTo(middleScale, idleAnimationTime);
    }
}

Task<> ButtonAnimationController::Close() {
    StopAllTasks();
    return Shrink();
}
Task<> ButtonAnimationController::Shrink() {
    co_await ScaleTo(minScale, closeAnimationTime);
    Object().SetLocalScale(Vector3(minScale));
    co_await Seconds(delayAfterClose - closeAnimationTime);
}

Task<> ButtonAnimationController::ScaleTo(float size, float seconds) {
    Vector3 from = Object().LocalScale(), to(size, size, 1);
    auto scale = [this, from, to](float part) { Object().SetLocalScale(Lerp(from, to, part)); };
    co_await CoroutineUtils::DoWithUpdate(seconds, scale);
}

}  // namespace Game
