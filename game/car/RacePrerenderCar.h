#pragma once

#include "game/car/Car.h"

namespace Game {

// A car that is photographed as if it raced.
class RacePrerenderCar : public Car {
public:
    using Car::Car;
    void Compile() override;
};

}  // namespace Game
