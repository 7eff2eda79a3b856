#pragma once

#include "game/car/Car.h"

namespace Game {

// A car on display that changes piece by piece while the player styles it.
class GarageEditCar : public Car {
public:
    using Car::Car;
    void Compile() override;
    void UpdateExternalPart(ExternalPartType part);  // rims and tyres; a body is one piece
    void UpdateMaterial(CarMaterialType type);       // another colour
    void UpdateFinish(CarMaterialType type);         // another kind of paint, too
};

}  // namespace Game
