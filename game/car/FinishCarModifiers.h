#pragma once

#include "game/car/CarControl.h"

// What race cars do by themselves once their race is decided.
namespace Game {

class RaceCarWheelsController;

// Coasts on and disappears.
class FinishBotCarModifier : public CarModifier {
public:
    explicit FinishBotCarModifier(CarControl& carControl) : carControl(carControl) {}

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    Ref<CarControl> carControl;
    float speed = 0;
};

// Runs on past the line.
class FinishPlayerFirstCarModifier : public CarModifier {
public:
    static constexpr float DISTANCE = 70;  // metres
    explicit FinishPlayerFirstCarModifier(CarControl& carControl) : carControl(carControl) {}
    float Duration() const { return duration; }  // seconds, at most

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;

private:
    Ref<CarControl> carControl;
    float speed = 0, endTime = 1;
};

// Slides to a stop on the middle of the road, turning its body. Nobody else is left there.
class FinishPlayerSecondCarModifier : public CarModifier {
public:
    FinishPlayerSecondCarModifier(CarControl& carControl, float bodyAngle, float wheelsAngle);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;
    virtual float StartAnimTime();  // where it begins, on the centre line
    virtual void ClearRoad();       // of all others

    static constexpr float ANIMATION_REACH_TIME = 2, DISTANCE_FROM_FINISH = 35, DISTANCE_TO_STOP = 30;
    Ref<CarControl> carControl;
    float startAnimTrajectoryTime = 0, endAnimTrajectoryTime = 1;

private:
    const float FINISH_BODY_ROTATION_ANGLE, FINISH_WHEELS_ROTATION_ANGLE;
    Ref<RaceCarWheelsController> carWheelController;
};

class FinishPlayerSecondWinCarModifier : public FinishPlayerSecondCarModifier {
public:
    explicit FinishPlayerSecondWinCarModifier(CarControl& carControl)
        : FinishPlayerSecondCarModifier(carControl, -45, -45) {}

protected:
    void OnStop() override;
};

// From where the car is, when it hasn't reached the finish.
class FinishPlayerSecondLoseCarModifier : public FinishPlayerSecondCarModifier {
public:
    explicit FinishPlayerSecondLoseCarModifier(CarControl& carControl)
        : FinishPlayerSecondCarModifier(carControl, 135, 45) {}

protected:
    void OnStop() override;
    float StartAnimTime() override;
};

}  // namespace Game
