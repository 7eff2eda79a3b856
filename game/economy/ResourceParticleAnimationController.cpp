#include "game/economy/ResourceParticleAnimationController.h"

#include "engine/core/Time.h"
#include "engine/ui/RectTransform.h"

namespace Game {

FIELDS(ReservedPrizesAnimationConfig, deviationCurve, alphaCurve)
FIELDS(ResourceParticleAnimationController, image, amountText, config)

void ResourceParticleAnimationController::OnCreated() { group = Find<CanvasGroup>(); }

void ResourceParticleAnimationController::Initialize(float animationTime, SceneObject& from, SceneObject& to, D d,
                                                     bool isInverse) {
    lifeTime = animationTime;
    start = &from;
    end = &to;
    inverse = isInverse;
    StartTask(Fly(std::move(d)));
}

Task<> ResourceParticleAnimationController::Fly(D d) {
    for (float elapsed = 0; start && end; elapsed += Time::Delta()) {
        float part = Clamp01(elapsed / lifeTime);
        if (inverse && d) d();
        Show(inverse ? 1 - part : part, part);
        co_await NextFrame();
        if (part < 1) continue;
        if (!inverse && d) d();
        break;
    }
    Object().Destroy();
}

static Vector3 MiddleOf(const SceneObject& widget) {
    auto* rect = widget.Find<RectTransform>();
    return rect ? Vector3(rect->ScreenRect().Centre(), 0) : widget.Position();
}

void ResourceParticleAnimationController::Show(float part, float time) {
    Canvas* canvas = Canvas::Of(Object());
    float height = config.deviationCurve.Evaluate(part) * (canvas ? canvas->PixelsPerUnit() : 1);
    Object().SetPosition(Lerp(MiddleOf(*start), MiddleOf(*end), part) + Vector3(0, height, 0));
    if (group) group->SetAlpha(config.alphaCurve.Evaluate(time));
}

void ResourceParticleAnimationController::OnDisabled() { Object().Destroy(); }

}  // namespace Game
