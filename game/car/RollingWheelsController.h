#pragma once

#include <array>

#include "game/car/CarWheelsController.h"

namespace Game {

class CarMaterialRimSpin;
class CarMaterialTyreSpin;
class Skidmarks;
class Skidsmoke;

// Wheels of a car that drives: they turn, blurred more and more the faster they do, and leave their marks and smoke on
// the ground. The subclasses say how fast they turn and when they slide.
class RollingWheelsController : public CarWheelsController {
public:
    void Init(const Ptr<Car>& car) override;
    TYPE_OF(RollingWheelsController, CarWheelsController)

protected:
    using Bands = std::array<float, 4>;  // m/s, from which on a wheel is blurred, more, more still, and fully

    void Turn(float degreesFront, float degreesRear);
    void ShowDetail(bool isBlurred, WheelType axle);
    void ShowSpin(float speed, const Bands& bands);  // below the first one it stays as it was
    void Mark(const CarWheel& wheel, bool isSliding, Vector3 velocity, float seconds);

    Ptr<StanceConfig> stance;
    float currentSpinAngleF = 0, currentSpinAngleR = 0;
    Ref<Skidsmoke> skidsmoke;
    Ref<Skidmarks> skidmarks;

private:
    Ptr<CarMaterialRimSpin> carMaterialDiskSpin;
    Ptr<CarMaterialTyreSpin> carMaterialTyreSpin;
    int visibleLODFront = -1, visibleLODRear = -1;  // 1: blurred; -1: nobody has decided yet
    CarWheelSpinStageType spinStage = CarWheelSpinStageType::Undefined;
    std::array<int, 4> lastSkidMarkIndex{-1, -1, -1, -1};
};

}  // namespace Game
