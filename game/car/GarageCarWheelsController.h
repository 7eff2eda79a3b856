#pragma once

#include "game/presentation/CarWheelsController.h"

namespace Game {

// Wheels of a car on display: they stand by its stance, ease to a steering angle and roll when the car is moved.
class GarageCarWheelsController : public CarWheelsController {
public:
    float steerAngle = 0;  // degrees, at most 25 to either side
    void Init(const Ptr<Car>& car) override;
    void ResetPos() { oldPos = Object().Position(); }  // after it was placed elsewhere, or the wheels spin
    float Speed() const { return speed; }              // m/s

    void OnFrame() override;
    TYPE_OF(GarageCarWheelsController, CarWheelsController)

private:
    void UpdateWheels();
    Ptr<StanceConfig> stanceConfig;
    Vector3 oldPos{0};
    float speed = 0, fakeSteerAngle = 0, currentSpeenAngle = 0;
};

}  // namespace Game
