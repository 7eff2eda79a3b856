#pragma once

#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// A place in the menu's scene that shows one car, with its engine off. Each set-up that needs one has its own.
template <class Self>
class DisplayCarPlace : public Singleton<Self> {
public:
    static CarVisualSettings Look() { return {.carLightType = CarLightTypes::None, .multiplerLightR = 0.75f}; }
    void ReloadCar(const Ptr<CarData>& car) { place.Spawn(car, Self::Look(), this->Object(), "GarageCar"); }
    void CleanCarPlace() { place.Clean(); }
    const Ptr<GarageCar>& Car() const { return place.Get(); }  // none while it is empty
    void OnDisabled() override { place.Clean(); }

private:
    CarPlace<GarageCar> place;
};

}  // namespace Game
