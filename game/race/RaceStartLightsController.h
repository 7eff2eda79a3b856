#pragma once

#include <functional>

#include "engine/core/AnimationCurve.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/Game.h"

namespace Game {

// A strip of lights that turn red one by one, in another rhythm each time, then all green.
class RaceStartLightsController : public Component {
public:
    Ref<CanvasGroup> FalseStart, alphaLights;  // the banner, and the strip itself
    List<Ref<Image>> lights;
    float startDelay = 0.5f, animationTime = 0.1f;
    AnimationCurve alphaAnimation = AnimationCurve::Linear(), appearScaleAnimation = AnimationCurve::Linear();
    std::function<void()> allGreenEvent;

    void StartCountdown();
    bool HasLit() const { return currentLightIndex > 0; }  // since the countdown began
    Task<> AnimateFalseStart();
    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(RaceStartLightsController, Component)

private:
    void Show(Image& light, const Ptr<Sprite>& sprite, float scale);
    void LightNext(float time);
    Task<> Fade(bool in);

    Ptr<Sprite> Gray, Green, Red;
    float elapsedTime = 0, delay = 1, endDelay = 0;
    int currentLightIndex = 0;
    bool isCountdown = false;
};

}  // namespace Game
