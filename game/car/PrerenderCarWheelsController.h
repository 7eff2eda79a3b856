#pragma once

#include "game/car/CarWheelsController.h"

namespace Game {

class CarMaterialRimSpin;
class CarMaterialTyreSpin;

// Wheels of a car that is photographed as if it drove: they stand still, blurred as at some speed.
class PrerenderCarWheelsController : public CarWheelsController {
public:
    float steerAngle = 0;  // degrees, at most 20 to either side
    int spinStage = -1;    // a CarWheelSpinStageType; below 0: detailed, as at rest
    void Init(const Ptr<Car>& car) override;
    void UpdateWheels();  // after a change
    TYPE_OF(PrerenderCarWheelsController, CarWheelsController)

private:
    Ptr<CarMaterialRimSpin> carMaterialDiskSpin;
    Ptr<CarMaterialTyreSpin> carMaterialTyreSpin;
    Ptr<StanceConfig> stance;
};

}  // namespace Game
