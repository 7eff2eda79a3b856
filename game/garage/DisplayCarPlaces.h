#pragma once

#include "game/car/DisplayCarPlace.h"

namespace Game {

// Where a new star is celebrated.
class CarPlaceLevelUpController : public DisplayCarPlace<CarPlaceLevelUpController> {
public:
    static CarVisualSettings Look() {
        CarVisualSettings look = DisplayCarPlace::Look();
        look.defaultSteerAngle = 25;
        return look;
    }
    TYPE_OF(CarPlaceLevelUpController, Component)
};

// Where a car is looked at that may be anybody's.
class CarPlaceShowcaseController : public DisplayCarPlace<CarPlaceShowcaseController> {
public:
    TYPE_OF(CarPlaceShowcaseController, Component)
};

// Where the car of the next test drive waits.
class TestDriveCarPlaceController : public DisplayCarPlace<TestDriveCarPlaceController> {
public:
    static CarVisualSettings Look() {
        CarVisualSettings look = SoftLamps;
        look.carLightType = CarLightTypes::None;
        look.carLightMode = CarLightMode::LensFlare | CarLightMode::Ground | CarLightMode::Glow;
        return look;
    }
    TYPE_OF(TestDriveCarPlaceController, Component)
};

// Where a car of an event stands.
class EventCarPlaceController : public DisplayCarPlace<EventCarPlaceController> {
public:
    static CarVisualSettings Look() { return CarPlaceLevelUpController::Look(); }
    TYPE_OF(EventCarPlaceController, Component)
};

}  // namespace Game
