#pragma once

#include "game/car/Car.h"

namespace Game {

class DonutsCar : public Car {
public:
    using Car::Car;
    void Compile() override;
};

}  // namespace Game
