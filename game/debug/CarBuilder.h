#pragma once

#include "game/car/GarageCar.h"
#include "game/data/ConfigCars.h"

namespace Game {

// Builds cars of any model, with a look by chance, at the place of its object. Earlier ones stay until Clear.
class CarBuilder : public Component {
public:
    Ptr<CarConfig> carConfig;
    const Ptr<GarageCar>& currentCar() const { return current; }  // none at first

    void CreateCar();                 // nothing without a model
    void ChangeWheelsLod(int level);  // 0: in detail
    void Clear();
    void OnDestroyed() override { Clear(); }
    TYPE_OF(CarBuilder, Component)

private:
    Ptr<GarageCar> current;
    List<Ptr<GarageCar>> built;
};

}  // namespace Game
