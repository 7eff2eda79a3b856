#pragma once

#include "game/car/RollingWheelsController.h"

namespace Game {

// Wheels of a car that spins on the spot: the rear ones smoke and draw its circles.
class DonutsCarWheelsController : public RollingWheelsController {
public:
    static constexpr float steerAngleMax = 35;
    float steerAngle = 0;          // degrees
    float speedF = 0, speedR = 0;  // of the wheels, m/s
    bool isSkidding = false;

    void Init(const Ptr<Car>& car) override;
    void OnFrame() override;
    TYPE_OF(DonutsCarWheelsController, RollingWheelsController)

private:
    float fakeSteerAngle = 0;
    Vector3 oldPos{0};
};

}  // namespace Game
