#include "game/race/RaceStartLightsController.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(RaceStartLightsController, FalseStart, alphaLights, lights, startDelay, animationTime, alphaAnimation,
       appearScaleAnimation)

void RaceStartLightsController::OnStart() {
    Gray = ResourcesManager::Load<Sprite>("Sprites/{0}", "Race/trafficlight_off");
    Green = ResourcesManager::Load<Sprite>("Sprites/{0}", "Race/trafficlight_green");
    Red = ResourcesManager::Load<Sprite>("Sprites/{0}", "Race/trafficlight_red");
    FalseStart->Object().SetActive(false);
    alphaLights->SetAlpha(0);
    delay = Random::Range(0.f, 0.51f) + 0.5f;
    endDelay = Random::Range(0.f, 1.f);
    for (auto& light : lights) Show(*light, Gray, 1);
    StartTask(Fade(true));
}

void RaceStartLightsController::StartCountdown() {
    elapsedTime = 0;
    currentLightIndex = 0;
    isCountdown = true;
}

void RaceStartLightsController::Show(Image& light, const Ptr<Sprite>& sprite, float scale) {
    light.SetSprite(sprite);
    light.Object().SetLocalScale(Vector3(scale));
}

void RaceStartLightsController::OnFrame() {
    if (!isCountdown) return;
    elapsedTime += Time::Delta();
    float time = elapsedTime - startDelay;
    if (currentLightIndex <= lights.Count())
        LightNext(time);
    else if (time > delay * static_cast<float>(currentLightIndex) + endDelay) {
        isCountdown = false;
        StartTask(Fade(false));
    }
}

void RaceStartLightsController::LightNext(float time) {
    float due = delay * static_cast<float>(currentLightIndex);
    if (currentLightIndex < lights.Count()) {
        if (time <= due) return;
        AudioController::Instance()->StartPlay(true, "launch_wait");
        Show(*lights[static_cast<size_t>(currentLightIndex++)], Red, 1.05f);
    } else if (time > due + endDelay) {
        AudioController::Instance()->StartPlay(true, "launch_start");  // rings on when these lights are gone
        for (auto& light : lights) Show(*light, Green, 1.1f);
        ++currentLightIndex;
        if (allGreenEvent) std::exchange(allGreenEvent, nullptr)();
    }
}

Task<> RaceStartLightsController::Fade(bool in) {
    std::function<void(float)> fade = [this, in](float share) {
        alphaLights->SetAlpha(alphaAnimation.Evaluate(in ? share : 1 - share));
    };
    co_await CoroutineUtils::DoWithUpdate(animationTime, fade);
    alphaLights->SetAlpha(in ? 1 : 0);
}

Task<> RaceStartLightsController::AnimateFalseStart() {
    constexpr float ReadingTime = 2;
    isCountdown = false;
    co_await Fade(false);
    FalseStart->Object().SetActive(true);
    std::function<void(float)> appear = [this](float share) {
        FalseStart->SetAlpha(alphaAnimation.Evaluate(share));
        FalseStart->Object().SetLocalScale(Vector3(appearScaleAnimation.Evaluate(share)));
    };
    co_await CoroutineUtils::DoWithUpdate(animationTime, appear);
    co_await Seconds(ReadingTime);
    FalseStart->Object().SetActive(false);
}

}  // namespace Game
