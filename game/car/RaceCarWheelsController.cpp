#include "game/car/RaceCarWheelsController.h"

#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(RaceCarWheelsController)

namespace {
constexpr float wheelRadius = 0.35f;
constexpr float BlurredFrom = 2;  // m/s
}  // namespace

void RaceCarWheelsController::Init(const Ptr<Car>& of) {
    RollingWheelsController::Init(of);
    carControl = of->controlComp;
    isGhost = of->carDefaultSettings.isGhost;
    oldPos = carControl ? carControl->MainPosition() : Vector3(0);
}

void RaceCarWheelsController::OnFixedStep() {
    if (!carControl) return;
    velocity = (carControl->MainPosition() - oldPos) / Time::Delta();
    speed = Length(velocity);
    oldPos = carControl->MainPosition();
}

void RaceCarWheelsController::OnFrame() {
    if (!carControl || Time::Delta() == 0) return;
    TurnWheels();
    ShowSpin(speed, {BlurredFrom, 4, 7, 10});
    if (isGhost) return;
    PlaceWheels();
    for (const CarWheel& wheel : wheelsData) {
        if (skidsmoke)
            for (float ago : skidsmoke->Puffs()) Smoke(wheel, ago);
        Mark(wheel, IsSliding(wheel), velocity, Skidsmoke::Between);
    }
}

void RaceCarWheelsController::TurnWheels() {
    using enum ManualWheelSpinType;
    if (wheelSpinType != None) speed = speedBlocked;
    float angle = Time::Delta() * speed / wheelRadius * RadiansToDegrees;
    bool isFast = speed >= BlurredFrom;
    Turn(wheelSpinType != Rear ? angle : 0, wheelSpinType != Front ? angle : 0);
    ShowDetail(isFast && wheelSpinType != Rear, WheelType::FrontWheel);
    ShowDetail(isFast && wheelSpinType != Front, WheelType::RearWheel);
}

void RaceCarWheelsController::PlaceWheels() {
    constexpr float FrontAxle = 1, RearAxle = -2;  // metres from the car's place on its lane
    const CarControl& control = *carControl;
    float most = control.wheelAngleMax, drift = control.driftingForcedAngle;
    float steer = drift != 0 ? Clamp(-drift, -most, most)
                             : (control.fakeWheelAngle + Clamp(control.WheelAngle(), -most, most)) * 0.5f;
    float bumpF = control.RoadBump(FrontAxle), bumpR = control.RoadBump(RearAxle);
    for (CarWheel& wheel : wheelsData)
        Place(wheel, *stance,
              {.steer = steer,
               .steered = std::abs(control.WheelAngle()) / most,
               .spin = wheel.IsFront() ? currentSpinAngleF : currentSpinAngleR,
               .bump = wheel.IsFront() ? bumpF : bumpR});
}

// -------------------------------------------------------------------------------------------------- smoke, tyre marks

namespace {

bool Concerns(ManualWheelSmokeType type, const CarWheel& wheel) {
    using enum ManualWheelSmokeType;
    return type == All || type == (wheel.IsFront() ? Front : Rear);
}

}  // namespace

bool RaceCarWheelsController::IsDrifting(const CarWheel& wheel) const {
    return carControl->driftingForcedAngle != 0 && !wheel.IsFront();
}
bool RaceCarWheelsController::IsAccelerating(const CarWheel& wheel) const {
    constexpr float Start = 12;  // m/s above the slowest
    // A car that was left at full gas keeps that value when it stands.
    if (!carControl->isCalcPhysics) return false;
    return carControl->IsRunning() && !wheel.IsFront() && carControl->Acceleration() == carControl->MaxAcceleration() &&
           speed < carControl->minSpeed + Start;
}

void RaceCarWheelsController::Smoke(const CarWheel& wheel, float secondsAgo) {
    constexpr float Spread = 7;  // degrees that the smoke of a burn-out goes aside
    EmitParameters params{.position = wheel.WheelPosition() + velocity * (Skidsmoke::Between - secondsAgo),
                          .velocity = velocity * 0.25f,
                          .age = secondsAgo};
    if (IsDrifting(wheel)) skidsmoke->EmitDriftSmoke(params, 1);
    if (carControl->Breaking() == carControl->maxBreaking && speed > carControl->minSpeed)
        skidsmoke->EmitBrakeSmoke(params, 1);
    if (IsAccelerating(wheel)) skidsmoke->EmitAccelSmoke(params, 1);
    if (Concerns(wheelManualSmokeType, wheel) && speed > 5) skidsmoke->EmitManualSmoke(params, 1);
    if (Concerns(wheelStartDragSmokeType, wheel) && speed > 3.5f) {
        Quaternion aside = AngleAxis(wheel.IsLeft() ? Spread : -Spread, Up);
        params.velocity = aside * -Object().ForwardAxis() * speed * 0.2f;
        skidsmoke->EmitBurnSmoke(params, 1);
    }
}

bool RaceCarWheelsController::IsSliding(const CarWheel& wheel) const {
    bool isSpinning = wheelSpinType != ManualWheelSpinType::None && speed > 5;
    return isSpinning || IsDrifting(wheel) || IsAccelerating(wheel);
}

}  // namespace Game
