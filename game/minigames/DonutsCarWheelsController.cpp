#include "game/minigames/DonutsCarWheelsController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/presentation/CarMaterials.h"
#include "game/presentation/Skidmarks.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(DonutsCarWheelsController)

namespace {
constexpr float wheelRadius = 0.35f, steerAngleMax = 35, dampening = 10;
}

void DonutsCarWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    stance = of->Stance();
    carMaterialDiskSpin = Cast<CarMaterialRimSpin>(of->materials.at(CarMaterialType::rim_spin));
    carMaterialTyreSpin = Cast<CarMaterialTyreSpin>(of->materials.at(CarMaterialType::tyre_spin));
    for (CarWheel& wheel : wheelsData) wheel.SwitchLOD(true);
    oldPos = Object().Position();
}

void DonutsCarWheelsController::OnFrame() {
    constexpr float MostInAFrame = 30;  // degrees; or the front wheels would seem to stand
    float seconds = Time::Delta();
    if (seconds == 0 || wheelsData.empty()) return;
    fakeSteerAngle = Lerp(fakeSteerAngle, Clamp(steerAngle, -steerAngleMax, steerAngleMax), seconds * dampening * 0.5f);
    float degrees = seconds / wheelRadius * RadiansToDegrees;
    currentSpinAngleF = Repeat(currentSpinAngleF + std::min(MostInAFrame, speedF * degrees), 360);
    currentSpinAngleR = Repeat(currentSpinAngleR + speedR * degrees, 360);
    velocity = (Object().Position() - oldPos) / seconds;
    oldPos = Object().Position();
    ShowSpin();
    for (size_t i = 0; i < wheelsData.size(); ++i) {
        CarWheel& wheel = wheelsData[i];
        Place(wheel, *stance,
              {.steer = fakeSteerAngle,
               .steered = std::abs(fakeSteerAngle) / steerAngleMax,
               .spin = wheel.IsFront() ? currentSpinAngleF : currentSpinAngleR});
        if (!wheel.IsFront()) Skid(wheel, lastSkidMarkIndex[i]);
    }
}

void DonutsCarWheelsController::ShowSpin() {
    constexpr float Bands[] = {5, 15, 30, 50};  // m/s from which the wheels are blurred more and more
    int stage = -1;
    for (float from : Bands)
        if (speedR >= from) ++stage;
    carMaterialDiskSpin->SetAngle(currentSpinAngleR);
    carMaterialTyreSpin->SetDist(currentSpinAngleR / 360);
    if (stage == spinStage) return;
    if ((stage < 0) != (spinStage < 0))
        for (CarWheel& wheel : wheelsData)
            if (!wheel.IsFront()) wheel.SwitchLOD(stage < 0);
    spinStage = stage;
    if (stage < 0) return;
    carMaterialDiskSpin->SetStage(stage);
    carMaterialTyreSpin->SetStage(stage);
}

void DonutsCarWheelsController::Skid(const CarWheel& wheel, int& lastSkidMark) {
    constexpr float MAX_SKID_INTENSITY = 0.05f;  // for each m/s sideways
    auto* smoke = Skidsmoke::Instance();
    auto* marks = Skidmarks::Instance();
    if (!isSkidding || !smoke || !marks) {
        lastSkidMark = Skidmarks::None;
        return;
    }
    Vector3 ahead = Object().ForwardAxis();
    smoke->EmitDriftSmoke({.position = wheel.WheelPosition(), .velocity = ahead * 0.25f}, 1);
    float sideways = std::abs((Inverse(Object().Rotation()) * velocity).x);
    lastSkidMark = marks->AddSkidMark(wheel.WheelPosition() - Up * 0.31f, Up, Clamp01(sideways * MAX_SKID_INTENSITY),
                                      lastSkidMark);
}

}  // namespace Game
