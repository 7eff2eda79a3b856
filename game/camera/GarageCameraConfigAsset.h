#pragma once

#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "game/Game.h"

// Named views of a car on display, as authored in content/Cameras. Degrees; yaw 0 looks along the car, from behind it,
// and 90 at its left side.
namespace Game {

struct ValueRestraint {
    ValueRestraint(float min = 0, float max = 0, float defaultValue = 0) : Min(min), Default(defaultValue), Max(max) {}
    float Min, Default, Max;  // of the yaw: how far below and above `Default` it may go; 360 together is all round
    TYPE(ValueRestraint)
};

// A multiple of the distance from which the car just fills the space that the panels leave.
struct DistanceRestraint {
    DistanceRestraint(float min = 0, float max = 0, float defaultValue = 1)
        : Default180(defaultValue), Default90(defaultValue), MinDelta(min), MaxDelta(max) {}
    float Default180;          // seen from the side
    float Default90;           // seen along the car
    float MinDelta, MaxDelta;  // what two fingers may add
    TYPE(DistanceRestraint)
};

struct GarageCameraConfigItem {
    std::string name;  // in lower case
    float fov = 30;    // vertical
    float rotationAutoSpeed = 10;
    float lookAtOffset = 0;  // metres, towards the end of the car that is seen
    float nearClippingPlane = 0.3f, farClippingPlane = 5000;
    DistanceRestraint distanceRestraint{-0.35f, 0.12f, 1};
    ValueRestraint angleXRestraint{1, 25, 4};
    ValueRestraint angleYRestraint{360, 360, 134};
    bool allowUserRotation = true, allowUserHeight = true, allowUserPinchZoom = true;
    bool autorotate = false;
    TYPE(GarageCameraConfigItem)
};

struct GarageCameraConfigAsset {
    List<GarageCameraConfigItem> items;
    bool showItemsList = true;
    TYPE(GarageCameraConfigAsset)
};

}  // namespace Game
