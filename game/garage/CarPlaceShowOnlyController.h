#pragma once

#include "engine/core/Events.h"
#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

class CarOnShowEvent : public Event {  // a screen shows another car, which the player may not have yet
public:
    static constexpr const char* ID = "CarOnShow";
    explicit CarOnShowEvent(const Ptr<CarData>& car) : Event(ID), car(car) {}
    const Ptr<CarData> car;
};

// Where the garage shows a car of the player.
class CarPlaceShowOnlyController : public Singleton<CarPlaceShowOnlyController> {
public:
    void CreateCarSynchronously(const Ptr<CarData>& car);      // another car than before settles on its wheels
    const Ptr<GarageCar>& Car() const { return place.Get(); }  // none while it is empty
    void SetMotor(bool on);                                    // idles with its lights on
    void SetSteering(float degrees);
    void Clean();

    void OnDisabled() override;
    TYPE_OF(CarPlaceShowOnlyController, Component)

private:
    CarPlace<GarageCar> place;
    std::string model;
};

}  // namespace Game
