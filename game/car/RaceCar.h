#pragma once

#include "game/car/Car.h"
#include "game/car/CarCollider.h"

namespace Game {

// What the cars of a race have in common.
class RaceCar : public Car {
public:
    using Car::Car;

protected:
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
