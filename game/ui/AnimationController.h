#pragma once

#include <functional>
#include <string>

#include "engine/core/AnimationCurve.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Curves over 0..1. X and Y move by parts of the screen's width and height.
struct AnimationInfo {
    std::string Name;
    float Time = 0, Delay = 0;  // game seconds
    AnimationCurve AlphaCurve, ScaleCurve, XCurve, YCurve;
    TYPE(AnimationInfo)
};

// Plays curves on an object. The offset comes on top of where the object stands, so that it can move meanwhile.
class AnimationController : public Component {
public:
    List<AnimationInfo> Animations;
    Ref<SceneObject> target;  // none: its own object

    Task<> Animate(int animationIndex, float startTime, float endTime);  // a part of it, without its delay
    Task<> Animate(int animationIndex, bool isReversed, std::function<void()> whileAnimating = {});
    virtual void ApplyFrame(int animationIndex, float time);
    TYPE_OF(AnimationController, Component)

protected:
    SceneObject& Target() const { return target ? *target : Object(); }

private:
    float xDelta = 0, yDelta = 0;  // applied already, in parts of the screen
};

// Also fades, with the CanvasGroup of the target, which takes touches only while it can be seen.
class AnimationCanvasController : public AnimationController {
public:
    void ApplyFrame(int animationIndex, float time) override;
    TYPE_OF(AnimationCanvasController, AnimationController)
};

}  // namespace Game
