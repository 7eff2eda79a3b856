#pragma once

#include "game/car/RollingWheelsController.h"
#include "game/presentation/ManualWheels.h"

namespace Game {

class CarControl;

// Wheels of a car in a race: they turn as fast as it drives, blurred from a walking pace on, steer and drift with it,
// follow the bumps of the road, smoke, and leave their marks on it.
class RaceCarWheelsController : public RollingWheelsController {
public:
    // What a car's timed behaviours ask for.
    float speedBlocked = 0;  // m/s, of wheels that spin by script
    ManualWheelSpinType wheelSpinType = ManualWheelSpinType::None;
    ManualWheelSmokeType wheelManualSmokeType = ManualWheelSmokeType::None;
    ManualWheelSmokeType wheelStartDragSmokeType = ManualWheelSmokeType::None;

    void Init(const Ptr<Car>& car) override;
    void OnFixedStep() override;
    void OnFrame() override;
    TYPE_OF(RaceCarWheelsController, RollingWheelsController)

private:
    void TurnWheels();
    void PlaceWheels();
    void Smoke(const CarWheel& wheel, float secondsAgo);
    bool IsSliding(const CarWheel& wheel) const;
    bool IsDrifting(const CarWheel& wheel) const;      // ... and smokes for it
    bool IsAccelerating(const CarWheel& wheel) const;  // with all its strength, from a standstill

    Ref<CarControl> carControl;
    bool isGhost = false;
    float speed = 0;  // of the wheels, m/s
    Vector3 oldPos{0}, velocity{0};
};

// A brake race needs no others: their speed comes from how the car moves, whoever moves it.
using BrakeRaceCarWheelController = RaceCarWheelsController;

}  // namespace Game
