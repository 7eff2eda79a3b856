#pragma once

#include "game/car/CarControl.h"
#include "game/frame/Range.h"

namespace Game {

class DonutsCarWheelsController;
class DonutsMinigameController;
class RacePhaseChangedEvent;

// Drives the car round its point. Its speed is that of the turn, in degrees a second.
class DonutsCarControl : public CarControl {
public:
    static constexpr float DISTANCE_MIN = 1.5f, DISTANCE_MAX = 4;  // metres from the point
    static constexpr float TACHOMETER_ANGLE_MIN = 30, TACHOMETER_ANGLE_MAX = 300;

    float currentAngleY = 90;  // heading, degrees; falls with every turn
    float tachometerAngle = 0;
    Range speedRangeIncrease;  // where the needle makes it faster
    Range speedRangeStable() const { return {speedRangeIncrease.min * 0.9f, speedRangeIncrease.max * 1.1f}; }
    bool IsHeld() const { return isHeld; }

    void Init(const Ptr<Car>& owner) override;
    void SetEpicenter(Vector3 place);

    void OnCreated() override;
    void OnFixedStep() override;
    void OnFrame() override;
    void OnLateFrame() override {}  // no road, no borders
    void OnDestroyed() override;
    TYPE_OF(DonutsCarControl, CarControl)

private:
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    Task<> DriveOntoCircle();
    Task<> SlowDown();
    void MoveNeedle();
    void SwingRange();
    void ChangeSpeed();
    void Turn();
    void PlaceOnCircle();
    void NodBody();

    Ref<DonutsMinigameController> minigame;
    Ref<DonutsCarWheelsController> wheels;
    Ref<SceneObject> carBody;
    Vector3 middle{0};
    float distance = 2.5f;
    float speedBreaking = 75;       // what a needle that is too low costs, a second
    float indicatorDecrease = 10;   // of the needle; at first it waits for the player
    float rangeIncreaseDelta = 15;  // half of the green range
    float changeElapsedTime = 2, sectorSpeed = 1;
    float idleTime = 0;  // since the last touch
    bool isHeld = false;
};

}  // namespace Game
