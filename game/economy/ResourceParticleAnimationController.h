#pragma once

#include <functional>

#include "engine/core/AnimationCurve.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace Game {

// An icon that flies from one widget to another, and is gone.
class ResourceParticleAnimationController : public Component {
public:
    Ref<Image> image;
    Ref<CanvasGroup> group;
    AnimationCurve deviationCurve = AnimationCurve::Constant(0);  // above the straight way, in canvas units
    AnimationCurve alphaCurve = AnimationCurve::Constant(1);

    // Backwards for what is lost.
    void Initialize(float animationTime, SceneObject& start, SceneObject& end, std::function<void()> onArrival,
                    bool inverse = false);
    TYPE_OF(ResourceParticleAnimationController, Component)

private:
    Task<> Fly(float seconds, Ref<SceneObject> from, Ref<SceneObject> to, std::function<void()> onArrival);
};

}  // namespace Game
