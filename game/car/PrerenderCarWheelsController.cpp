#include "game/car/PrerenderCarWheelsController.h"

#include <cmath>

#include "game/car/Car.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

FIELDS(PrerenderCarWheelsController, steerAngle, spinStage)

void PrerenderCarWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    steerAngle = of->carDefaultSettings.defaultSteerAngle;
    spinStage = of->carDefaultSettings.defaultSpinStage;
    carMaterialDiskSpin = Cast<CarMaterialRimSpin>(of->materials.at(CarMaterialType::rim_spin));
    carMaterialTyreSpin = Cast<CarMaterialTyreSpin>(of->materials.at(CarMaterialType::tyre_spin));
    stance = of->Stance();
    UpdateWheels();
}

void PrerenderCarWheelsController::UpdateWheels() {
    constexpr float SteerAngleMax = 20;
    steerAngle = Clamp(steerAngle, -SteerAngleMax, SteerAngleMax);
    carMaterialDiskSpin->SetAngle(0);
    carMaterialTyreSpin->SetDist(0);
    carMaterialDiskSpin->SetStage(spinStage);
    carMaterialTyreSpin->SetStage(spinStage);
    for (CarWheel& wheel : wheelsData) {
        wheel.SwitchLOD(spinStage < 0);
        Place(wheel, *stance, {.steer = steerAngle, .steered = std::abs(steerAngle) / SteerAngleMax});
    }
}

}  // namespace Game
