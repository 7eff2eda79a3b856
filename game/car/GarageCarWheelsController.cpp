#include "game/car/GarageCarWheelsController.h"

#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"

namespace Game {

FIELDS(GarageCarWheelsController, steerAngle)

namespace {
constexpr float WheelRadius = 0.35f, SteerAngleMax = 25, Dampening = 10;
}

void GarageCarWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    ResetPos();
    stanceConfig = of->Stance();
    steerAngle = fakeSteerAngle = Clamp(of->carDefaultSettings.defaultSteerAngle, -SteerAngleMax, SteerAngleMax);
    for (CarWheel& wheel : wheelsData) wheel.SwitchLOD(true);
    UpdateWheels();
}

void GarageCarWheelsController::OnFrame() {
    float time = Time::Delta();
    if (time == 0 || wheelsData.empty()) return;
    speed = Distance(Object().Position(), oldPos) / time;
    ResetPos();
    steerAngle = Clamp(steerAngle, -SteerAngleMax, SteerAngleMax);
    fakeSteerAngle = Lerp(fakeSteerAngle, steerAngle, time * Dampening * 0.5f);
    currentSpeenAngle = Repeat(currentSpeenAngle + time * speed / WheelRadius * RadiansToDegrees, 360);
    UpdateWheels();
}

void GarageCarWheelsController::UpdateWheels() {
    for (CarWheel& wheel : wheelsData)
        Place(
            wheel, *stanceConfig,
            {.steer = fakeSteerAngle, .steered = std::abs(fakeSteerAngle) / SteerAngleMax, .spin = currentSpeenAngle});
}

}  // namespace Game
