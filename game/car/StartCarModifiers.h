#pragma once

#include "game/car/CarControl.h"

// What race cars do by themselves around the start of a race.
namespace Game {

class CarAudioController;
class RaceCarWheelsController;

// Rolls to its place on the grid.
class StartStandingPlayerCarModifier : public CarModifier {
public:
    static constexpr float ANIMATION_DURATION = 1.5f;
    explicit StartStandingPlayerCarModifier(CarControl& carControl);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;
    Ref<CarControl> carControl;

private:
    static constexpr float TRAJECTORY_DIFF_TIME = 0.002f;  // share of its lane that it rolls
    float startAnimTime = 0, endAnimTime = 1, desiredTime = 0.001f;
};

// A flying start: the car has its speed at once and keeps it for a moment.
class StartMovingCarModifier : public CarModifier {
public:
    static constexpr float ANIMATION_REACH_TIME = 2, START_MOVING_SPEED = 30;
    explicit StartMovingCarModifier(CarControl& carControl)
        : CarModifier(ANIMATION_REACH_TIME), carControl(carControl) {}

protected:
    void OnStart() override;
    void OnStop() override;

private:
    Ref<CarControl> carControl;
};
class StartMovingPlayerCarModifier : public StartMovingCarModifier {
    using StartMovingCarModifier::StartMovingCarModifier;
};
class StartMovingBotCarModifier : public StartMovingCarModifier {
    using StartMovingCarModifier::StartMovingCarModifier;
};

// Warms the tyres up: they spin as fast as the player wipes.
class StartDragPlayerCarModifier : public CarModifier {
public:
    StartDragPlayerCarModifier(CarControl& carControl, float duration);
    float WheelRPM() const { return wheelRPM; }
    void AddWheelRPM();
    void ResetCarParamsToDefault();  // stands straight again

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    void UpdateSound();
    void Wobble();

    static constexpr float WOBBLE_ANGLE_MAX = 2, ADD_RPM = 20, MAX_RPM = 200, RPM_DEMPENING = 3;
    static constexpr float MIN_PITCH = 0.6f, MAX_PITCH = 1.4f, TIRE_VOLUME_ADD = 0.1f, TIRE_VOLUME_REMOVE = 0.02f;

    Ref<CarControl> carControl;
    Ref<RaceCarWheelsController> carWheelController;
    Ref<CarAudioController> carAudioController;
    float pitch = MIN_PITCH, tireVolume = 0, wheelRPM = 0;
    float startAngle = 0, endAngle = 0, timeAngle = 0, durationAngle = 0;  // of the body's swing
    Quaternion defaultRotation = NoRotation;
};

// After a standing start the wheels spin before they find grip, and the player's car sways.
class PostStartStandingPlayerCarModifier : public CarModifier {
public:
    explicit PostStartStandingPlayerCarModifier(CarControl& carControl);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;
    Ref<CarControl> carControl;

private:
    static constexpr float START_WOBBLE_ANGLE_MAX = 6, START_WOBBLE_COUNT = 1;
    Ref<RaceCarWheelsController> carWheelController;
    float slipTime = 0, wobbleTime = 0;
};

class PostStartStandingBotCarModifier : public CarModifier {
public:
    explicit PostStartStandingBotCarModifier(CarControl& carControl);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    Ref<CarControl> carControl;
    Ref<RaceCarWheelsController> carWheelController;  // a ghost has none that follows
    float slipTime = 0;
};

}  // namespace Game
