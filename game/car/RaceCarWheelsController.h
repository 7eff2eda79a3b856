#pragma once

#include <array>

#include "game/frame/Range.h"
#include "game/presentation/CarWheelsController.h"
#include "game/presentation/ManualWheels.h"

namespace Game {

class CarControl;
class CarMaterialRimSpin;
class CarMaterialTyreSpin;
class Skidmarks;
class Skidsmoke;

// Wheels of a car in a race: they turn as fast as it drives, blurred from a walking pace on, steer and drift with it,
// follow the bumps of the road, smoke, and leave their marks on it.
class RaceCarWheelsController : public CarWheelsController {
public:
    // What a car's timed behaviours ask for.
    float speedBlocked = 0;  // m/s, of wheels that spin by script
    ManualWheelSpinType wheelSpinType = ManualWheelSpinType::None;
    ManualWheelSmokeType wheelManualSmokeType = ManualWheelSmokeType::None;
    ManualWheelSmokeType wheelStartDragSmokeType = ManualWheelSmokeType::None;

    void Init(const Ptr<Car>& car) override;
    void OnFixedStep() override;
    void OnFrame() override;
    TYPE_OF(RaceCarWheelsController, CarWheelsController)

private:
    void Turn();
    void ShowDetail(bool isBlurred, int& shown, WheelType axle);
    void UpdateSpinStage();
    void PlaceWheels();
    void Smoke(const CarWheel& wheel);
    void Mark(const CarWheel& wheel, int& lastSkidMark);
    bool IsDrifting(const CarWheel& wheel) const;      // ... and smokes for it
    bool IsAccelerating(const CarWheel& wheel) const;  // with all its strength, from a standstill

    Ref<CarControl> carControl;
    Ptr<StanceConfig> stance;
    Ptr<CarMaterialRimSpin> carMaterialDiskSpin;
    Ptr<CarMaterialTyreSpin> carMaterialTyreSpin;
    bool isGhost = false;
    float speed = 0;  // of the wheels, m/s
    Vector3 oldPos{0}, velocity{0};
    float currentSpinAngleF = 0, currentSpinAngleR = 0;
    int visibleLODFront = -1, visibleLODRear = -1;  // 1: blurred; -1: nobody has decided yet
    CarWheelSpinStageType spinStage = CarWheelSpinStageType::Undefined;
    Ref<Skidsmoke> skidsmoke;
    Ref<Skidmarks> skidmarks;
    std::array<int, 4> lastSkidMarkIndex{-1, -1, -1, -1};
};

}  // namespace Game
