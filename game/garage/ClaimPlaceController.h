#pragma once

#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// Where a car is handed over to the player.
class ClaimPlaceController : public Singleton<ClaimPlaceController> {
public:
    void SpawnCar(const Ptr<CarData>& car) { place.Spawn(car, {}, Object(), "Car"); }
    void CleanCar() { place.Clean(); }
    const Ptr<GarageCar>& Car() const { return place.Get(); }  // none while it is empty

    void OnDisabled() override { CleanCar(); }
    TYPE_OF(ClaimPlaceController, Component)

private:
    CarPlace<GarageCar> place;
};

}  // namespace Game
