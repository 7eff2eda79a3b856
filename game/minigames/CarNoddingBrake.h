#pragma once

#include "game/car/CarNodding.h"

namespace Game {

// In a brake race the nose rises as the player revs, and the body rocks at once when the car has stopped.
class CarNoddingBrake : public CarNodding {
public:
    CarNoddingBrake();
    TYPE_OF(CarNoddingBrake, CarNodding)

protected:
    float WaitingPitch() const override;
    float LaunchPitch(float wanted) const override;
    float LeanTime() const override { return 0; }
    bool IsPlayer() const override { return true; }
};

}  // namespace Game
