#pragma once

#include "game/car/Car.h"
#include "game/car/CarCollider.h"

namespace Game {

class RaceCarWheelsController;

// What the cars of a race have in common.
class RaceCar : public Car {
public:
    using Car::Car;

protected:
    // Body, lights, sounds and smoke of a car that the player drives; control and wheels are there already.
    void AddPlayersParts(CarControl& control, RaceCarWheelsController& wheels);
    void AddBody();  // it never falls nor bounces: it only tells what it touches
    // One for each side; switched off for a car that touches nobody.
    template <class Collider>
    void AddSideColliders() {
        AddSideColliders([](SceneObject& side) -> CarCollider& { return side.Add<Collider>(); });
    }

private:
    void AddSideColliders(CarCollider& (*add)(SceneObject& side));
};

}  // namespace Game
