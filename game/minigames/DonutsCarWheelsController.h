#pragma once

#include <array>

#include "game/presentation/CarWheelsController.h"

namespace Game {

class CarMaterialRimSpin;
class CarMaterialTyreSpin;

// Wheels of a car that spins on the spot: the rear ones smoke and draw its circles.
class DonutsCarWheelsController : public CarWheelsController {
public:
    float steerAngle = 0;          // degrees
    float speedF = 0, speedR = 0;  // of the wheels, m/s
    bool isSkidding = false;

    void Init(const Ptr<Car>& car) override;
    void OnFrame() override;
    TYPE_OF(DonutsCarWheelsController, CarWheelsController)

private:
    void ShowSpin();
    void Skid(const CarWheel& wheel, int& lastSkidMark);
    Ptr<StanceConfig> stance;
    Ptr<CarMaterialRimSpin> carMaterialDiskSpin;
    Ptr<CarMaterialTyreSpin> carMaterialTyreSpin;
    float fakeSteerAngle = 0, currentSpinAngleF = 0, currentSpinAngleR = 0;
    Vector3 velocity{0}, oldPos{0};
    int spinStage = -1;
    std::array<int, 4> lastSkidMarkIndex{-1, -1, -1, -1};
};

}  // namespace Game
