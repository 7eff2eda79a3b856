#pragma once

#include "engine/core/Math.h"
#include "game/car/CarModifier.h"
#include "game/car/RaceRun.h"

// What a donuts car does by itself before and after its run.
namespace Game {

class DonutsCarControl;

// Revs up, then drives onto its circle, or up to the beginning of its first figure eight.
class StartDonutsCarModifier : public CarModifier {
public:
    static constexpr float ANIMATION_DURATION = 2;
    explicit StartDonutsCarModifier(DonutsCarControl& control);
    void OnStopModifier();  // a figure eight begins: the clock runs

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    void RevUp(float share);
    void DriveOn(float share);
    Ref<DonutsCarControl> donutsCarControl;
    Vector3 startPosition{0};
    float startTach = 0, startSpeed = 0;
};

// Rolls to a stop.
class FinishDonutsCarModifier : public CarModifier {
public:
    static constexpr float ANIMATION_DURATION = 1;
    explicit FinishDonutsCarModifier(DonutsCarControl& control);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    Ref<DonutsCarControl> donutsCarControl;
    float speedStart = 0, tachometerStart = 0;
};

}  // namespace Game
