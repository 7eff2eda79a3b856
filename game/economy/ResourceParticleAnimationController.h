#pragma once

#include <algorithm>
#include <cstdlib>
#include <functional>

#include "engine/core/AnimationCurve.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/Game.h"

namespace Game {

// Over the part of the way from 0 to 1.
struct ReservedPrizesAnimationConfig {
    AnimationCurve deviationCurve;  // canvas units above the straight way
    AnimationCurve alphaCurve;
    TYPE(ReservedPrizesAnimationConfig)
};

// The icon of a resource that flies to its counter, or back from there, and is gone then.
class ResourceParticleAnimationController : public Component {
public:
    using D = std::function<void()>;
    Ref<Image> image;
    Ref<Label> amountText;
    ReservedPrizesAnimationConfig config;

    // How many fly for an amount: one for each part of it, but never so many that the player waits for the last.
    static int Count(int amount, int perIcon) { return std::clamp(std::abs(amount / perIcon), 1, 30); }
    // Calls d when it has arrived; on the way back (inverse) all along. Game seconds.
    void Initialize(float animationTime, SceneObject& start, SceneObject& end, D d = nullptr, bool inverse = false);
    void OnCreated() override;
    void OnDisabled() override;
    TYPE_OF(ResourceParticleAnimationController, Component)

private:
    Task<> Fly(D d);
    void Show(float part, float time);  // of the way, and since it started
    Ref<SceneObject> start, end;
    Ref<CanvasGroup> group;
    float lifeTime = 1;
    bool inverse = false;
};

}  // namespace Game
