#include "game/car/RaceCarWheelsController.h"

#include <cmath>
#include <limits>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/presentation/CarMaterials.h"
#include "game/presentation/Skidmarks.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(RaceCarWheelsController)

namespace {
constexpr float wheelRadius = 0.35f;
constexpr float BlurredFrom = 2;  // m/s
}  // namespace

void RaceCarWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    carControl = of->controlComp;
    stance = of->Stance();
    isGhost = of->carDefaultSettings.isGhost;
    carMaterialDiskSpin = Cast<CarMaterialRimSpin>(of->materials.at(CarMaterialType::rim_spin));
    carMaterialTyreSpin = Cast<CarMaterialTyreSpin>(of->materials.at(CarMaterialType::tyre_spin));
    oldPos = carControl ? carControl->MainPosition() : Vector3(0);
    skidsmoke = Skidsmoke::Instance();
    skidmarks = Skidmarks::Instance();
}

void RaceCarWheelsController::OnFixedStep() {
    if (!carControl) return;
    velocity = (carControl->MainPosition() - oldPos) / Time::Delta();
    speed = Length(velocity);
    oldPos = carControl->MainPosition();
}

void RaceCarWheelsController::OnFrame() {
    if (!carControl || Time::Delta() == 0) return;
    Turn();
    UpdateSpinStage();
    if (isGhost) return;
    PlaceWheels();
    for (size_t i = 0; i < wheelsData.size(); ++i) {
        if (skidsmoke) Smoke(wheelsData[i]);
        if (skidmarks) Mark(wheelsData[i], lastSkidMarkIndex[i]);
    }
}

void RaceCarWheelsController::Turn() {
    using enum ManualWheelSpinType;
    if (wheelSpinType != None) speed = speedBlocked;
    float angle = Time::Delta() * speed / wheelRadius * RadiansToDegrees;
    bool isFast = speed >= BlurredFrom;
    if (wheelSpinType != Rear) currentSpinAngleF = Repeat(currentSpinAngleF + angle, 360);
    if (wheelSpinType != Front) currentSpinAngleR = Repeat(currentSpinAngleR + angle, 360);
    ShowDetail(isFast && wheelSpinType != Rear, visibleLODFront, WheelType::FrontWheel);
    ShowDetail(isFast && wheelSpinType != Front, visibleLODRear, WheelType::RearWheel);
}

void RaceCarWheelsController::ShowDetail(bool isBlurred, int& shown, WheelType axle) {
    if (shown == static_cast<int>(isBlurred)) return;
    shown = static_cast<int>(isBlurred);
    for (CarWheel& wheel : wheelsData)
        if (wheel.type == axle) wheel.SwitchLOD(!isBlurred);
}

void RaceCarWheelsController::UpdateSpinStage() {
    static constexpr Range Bands[] = {{BlurredFrom, 4}, {4, 7}, {7, 10}, {10, std::numeric_limits<float>::max()}};
    carMaterialDiskSpin->SetAngle(currentSpinAngleR);
    carMaterialTyreSpin->SetDist(currentSpinAngleR / 360);
    CarWheelSpinStageType stage = spinStage;
    for (int i = 0; i < 4; ++i)
        if (Bands[i].Contains(speed)) stage = static_cast<CarWheelSpinStageType>(i);
    if (stage == spinStage) return;
    spinStage = stage;
    carMaterialDiskSpin->SetStage(static_cast<int>(stage));
    carMaterialTyreSpin->SetStage(static_cast<int>(stage));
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
    return carControl->IsRunning() && !wheel.IsFront() && carControl->Acceleration() == carControl->MaxAcceleration() &&
           speed < carControl->minSpeed + Start;
}

void RaceCarWheelsController::Smoke(const CarWheel& wheel) {
    constexpr float Spread = 7;  // degrees that the smoke of a burn-out goes aside
    EmitParameters params{.position = wheel.WheelPosition() + velocity * Time::Delta(), .velocity = velocity * 0.25f};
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

void RaceCarWheelsController::Mark(const CarWheel& wheel, int& lastSkidMark) {
    constexpr float MAX_SKID_INTENSITY = 20;  // m/s sideways
    bool isSpinning = wheelSpinType != ManualWheelSpinType::None && speed > 5;
    if (!isSpinning && !IsDrifting(wheel) && !IsAccelerating(wheel)) {
        lastSkidMark = Skidmarks::None;
        return;
    }
    float sideways = (Inverse(Object().Rotation()) * velocity).x;
    Vector3 ground = wheel.WheelPosition() - Up * 0.31f + velocity * Time::Delta();
    lastSkidMark = skidmarks->AddSkidMark(ground, Up, Clamp01(std::abs(sideways) / MAX_SKID_INTENSITY), lastSkidMark);
}

}  // namespace Game
