#pragma once

#include "game/frame/Singleton.h"
#include "game/garage/CarPlace.h"
#include "game/garage/GarageCar.h"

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
