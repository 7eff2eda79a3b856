#pragma once

#include <set>

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class BotCar;

// Beside the race's camera: a rival that comes between it and the player's car is seen through.
class RivalsInTheWay : public Component {
public:
    float fadesFrom = 2.4f, gone = 0.8f;  // metres from the camera to the nearest part of the car
    void OnLateFrame() override;
    void OnDisabled() override { seenThrough.clear(); }
    TYPE_OF(RivalsInTheWay, Component)

private:
    std::set<const BotCar*> seenThrough;
};

}  // namespace Game
