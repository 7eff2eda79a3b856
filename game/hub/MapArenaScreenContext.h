#pragma once

#include "game/garage/CarInfoContext.h"

namespace Game {

// What the hub shows. Its controller alone writes it.
class MapArenaScreenContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;  // the one on the stage
    Property<bool> IsClaimedCar;        // it is the player's
    Property<bool> CanClaim;            // it is not, but he has the blueprints
    Property<bool> IsShowChangeCarBtn;
    Property<float> BlueprintProgress;  // towards the next star, or towards the car
    Property<std::string> BlueprintDescription;
    TYPE_OF(MapArenaScreenContext, Context)
};

}  // namespace Game
