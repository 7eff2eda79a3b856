#pragma once

#include "engine/core/AnimationCurve.h"
#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// Where a car is handed over to the player: it drives in from `start` and stops at `end`.
class ClaimPlaceController : public Singleton<ClaimPlaceController> {
public:
    Vector3 start{0}, end{0};                         // in the place's own space
    AnimationCurve curve = AnimationCurve::Linear();  // seconds to the share of the way

    void SpawnCar(const Ptr<CarData>& car);  // at the start, with its lights off
    void CleanCar() { place.Clean(); }
    const Ptr<GarageCar>& Car() const { return place.Get(); }  // none while it is empty
    Task<> Animation();

    void OnDisabled() override { CleanCar(); }
    TYPE_OF(ClaimPlaceController, Component)

private:
    CarPlace<GarageCar> place;
};

}  // namespace Game
