#include "game/ui/AnimationController.h"

#include "engine/ui/Canvas.h"
#include "game/frame/CoroutineUtils.h"

namespace Game {

FIELDS(AnimationInfo, Name, Time, Delay, AlphaCurve, ScaleCurve, XCurve, YCurve)
FIELDS(AnimationController, Animations, target)
FIELDS(AnimationCanvasController)

Task<> AnimationController::Animate(int animationIndex, float startTime, float endTime) {
    auto apply = [=, this](float part) { ApplyFrame(animationIndex, startTime + (endTime - startTime) * part); };
    co_await CoroutineUtils::DoWithUpdate(Animations[animationIndex].Time * (endTime - startTime), apply);
}

Task<> AnimationController::Animate(int animationIndex, bool isReversed, std::function<void()> whileAnimating) {
    ApplyFrame(animationIndex, isReversed ? 1 : 0);
    float delay = Animations[animationIndex].Delay;
    if (delay > 0) co_await Seconds(delay);
    auto apply = [=, this](float part) {
        ApplyFrame(animationIndex, isReversed ? 1 - part : part);
        if (whileAnimating) whileAnimating();
    };
    co_await CoroutineUtils::DoWithUpdate(Animations[animationIndex].Time, apply);
}

void AnimationController::ApplyFrame(int animationIndex, float time) {
    const AnimationInfo& animation = Animations[animationIndex];
    SceneObject& object = Target();
    object.SetLocalScale(Vector3(animation.ScaleCurve.Evaluate(time)));
    float x = animation.XCurve.Evaluate(time), y = animation.YCurve.Evaluate(time);
    Vector2 by = Vector2(x - xDelta, y - yDelta) * Canvas::ScreenSize();
    object.SetPosition(object.Position() + object.RightAxis() * by.x + object.UpAxis() * by.y);
    xDelta = x, yDelta = y;
}

void AnimationCanvasController::ApplyFrame(int animationIndex, float time) {
    auto& group = Target().Get<CanvasGroup>();
    group.SetAlpha(Animations[animationIndex].AlphaCurve.Evaluate(time));
    group.SetInteractable(group.alpha > 0);
    AnimationController::ApplyFrame(animationIndex, time);
}

}  // namespace Game
