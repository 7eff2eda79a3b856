#include "game/car/RollingWheelsController.h"

#include <cmath>

#include "game/car/Car.h"
#include "game/presentation/CarMaterials.h"
#include "game/presentation/Skidmarks.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(RollingWheelsController)

void RollingWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    stance = of->Stance();
    carMaterialDiskSpin = Cast<CarMaterialRimSpin>(of->materials.at(CarMaterialType::rim_spin));
    carMaterialTyreSpin = Cast<CarMaterialTyreSpin>(of->materials.at(CarMaterialType::tyre_spin));
    skidsmoke = Skidsmoke::Instance();
    skidmarks = Skidmarks::Instance();
}

void RollingWheelsController::Turn(float degreesFront, float degreesRear) {
    currentSpinAngleF = Repeat(currentSpinAngleF + degreesFront, 360);
    currentSpinAngleR = Repeat(currentSpinAngleR + degreesRear, 360);
}

void RollingWheelsController::ShowDetail(bool isBlurred, WheelType axle) {
    int& shown = axle == WheelType::FrontWheel ? visibleLODFront : visibleLODRear;
    if (shown == static_cast<int>(isBlurred)) return;
    shown = static_cast<int>(isBlurred);
    for (CarWheel& wheel : wheelsData)
        if (wheel.type == axle) wheel.SwitchLOD(!isBlurred);
}

void RollingWheelsController::ShowSpin(float speed, const Bands& bands) {
    carMaterialDiskSpin->SetAngle(currentSpinAngleR);
    carMaterialTyreSpin->SetDist(currentSpinAngleR / 360);
    CarWheelSpinStageType stage = spinStage;
    for (size_t i = 0; i < bands.size(); ++i)
        if (speed >= bands[i]) stage = static_cast<CarWheelSpinStageType>(i);
    if (stage == spinStage) return;
    spinStage = stage;
    carMaterialDiskSpin->SetStage(static_cast<int>(stage));
    carMaterialTyreSpin->SetStage(static_cast<int>(stage));
}

void RollingWheelsController::Mark(const CarWheel& wheel, bool isSliding, Vector3 velocity, float seconds) {
    constexpr float MAX_SKID_INTENSITY = 20;  // m/s sideways
    if (!skidmarks) return;
    int& last = lastSkidMarkIndex[static_cast<size_t>(&wheel - wheelsData.data())];
    if (!isSliding) {
        last = Skidmarks::None;
        return;
    }
    float sideways = std::abs((Inverse(Object().Rotation()) * velocity).x);
    Vector3 ground = wheel.WheelPosition() - Up * 0.31f + velocity * seconds;
    last = skidmarks->AddSkidMark(ground, Up, Clamp01(sideways / MAX_SKID_INTENSITY), last);
}

}  // namespace Game
