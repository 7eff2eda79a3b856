#pragma once

#include "game/car/Car.h"

namespace Game {

// What stands on a place for cars: one at most. Spawning another one, or letting go, destroys it.
template <class Kind>
class CarPlace {
public:
    CarPlace() = default;
    CarPlace(const CarPlace&) = delete;
    ~CarPlace() { Clean(); }

    void Spawn(const Ptr<CarData>& data, const CarVisualSettings& settings, SceneObject& place,
               const std::string& name) {
        Clean();
        car = Car::Make<Kind>(data, settings, place, name);
    }
    void Clean() {
        if (car) car->Destroy();
        car = nullptr;
    }
    const Ptr<Kind>& Get() const { return car; }

private:
    Ptr<Kind> car;
};

}  // namespace Game
