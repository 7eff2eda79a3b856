#pragma once

#include <string>

#include "engine/core/ValueTypes.h"
#include "game/Game.h"

// How the cars of a race stand for its picture, as authored in content/Cameras. Metres and degrees, from the place.
namespace Game {

struct PrerenderSpawnerCarParams {
    Vector3 position{0}, rotation{0};
    float carWheelSteerAngle = 0;
    TYPE(PrerenderSpawnerCarParams)
};

struct PrerenderSpawnerData {
    List<std::string> names;                 // by which races ask for it
    Vector3 positionMap{0}, rotationMap{0};  // of the place in the menu's scene
    Vector3 cameraPosition{0}, cameraRotation{0};
    float cameraFOV = 35;
    List<PrerenderSpawnerCarParams> transforms;  // the player first; more cars than these stay out of the picture
    TYPE(PrerenderSpawnerData)
};

struct PrerenderSpawnerDataAsset {
    List<PrerenderSpawnerData> prerenders;
    TYPE(PrerenderSpawnerDataAsset)
};

}  // namespace Game
