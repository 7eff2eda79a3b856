#pragma once

#include "game/data/ConfigStyling.h"
#include "game/presentation/CarWheel.h"

namespace Game {

class Car;

// Base of what moves a car's wheels: how they stand, steer and turn.
class CarWheelsController : public Component {
public:
    virtual void Init(const Ptr<Car>& car);  // makes the wheels; subclasses call it first
    Weak<Car> car;
    std::vector<CarWheel> wheelsData;  // front left, front right, rear left, rear right
    TYPE_OF(CarWheelsController, Component)

protected:
    // Where a wheel stands by the car's stance, steered by so many degrees and turned by so many.
    struct Pose {
        float steer = 0, steered = 0, spin = 0, bump = 0;  // steered: 0..1 of the way to a side; bump: metres
    };
    static void Place(CarWheel& wheel, const StanceConfig& stance, const Pose& pose);
};

}  // namespace Game
