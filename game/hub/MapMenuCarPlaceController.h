#pragma once

#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// Where the hub shows the player's car.
class MapMenuCarPlaceController : public Singleton<MapMenuCarPlaceController> {
public:
    void SpawnCar(const Ptr<CarData>& car);
    void CleanCar() { place.Clean(); }
    const Ptr<GarageCar>& CurrentCar() const { return place.Get(); }  // none while it is empty

    void OnDisabled() override { CleanCar(); }
    TYPE_OF(MapMenuCarPlaceController, Component)

private:
    CarPlace<GarageCar> place;
};

}  // namespace Game
