#include "game/economy/ResourceParticleAnimationController.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace Game {

FIELDS(ResourceParticleAnimationController, image, group, deviationCurve, alphaCurve)

namespace {

Vector3 MiddleOf(const SceneObject& widget) {
    auto* rect = widget.Find<RectTransform>();
    if (!rect) return widget.Position();
    return Vector3(rect->ScreenRect().Centre(), 0);
}

}  // namespace

void ResourceParticleAnimationController::Initialize(float animationTime, SceneObject& start, SceneObject& end,
                                                     std::function<void()> onArrival, bool inverse) {
    Ref<SceneObject> from = inverse ? end : start, to = inverse ? start : end;
    StartTask(Fly(animationTime, from, to, std::move(onArrival)));
}

Task<> ResourceParticleAnimationController::Fly(float seconds, Ref<SceneObject> from, Ref<SceneObject> to,
                                                std::function<void()> onArrival) {
    float unit = FindInParents<Canvas>()->PixelsPerUnit();
    for (float time = 0, t = 0; t < 1; time += Time::Delta()) {
        t = Clamp01(time / seconds);
        Vector3 place = glm::mix(MiddleOf(*from), MiddleOf(*to), t);
        place.y += deviationCurve.Evaluate(t) * unit;
        Object().SetPosition(place);
        group->SetAlpha(alphaCurve.Evaluate(t));
        co_await NextFrame();
    }
    if (onArrival) onArrival();
    Object().Destroy();
}

}  // namespace Game
