#pragma once

#include "engine/scene/Component.h"
#include "game/car/TrafficData.h"

namespace Game {

// Something that stands on the road until it is knocked away.
class ObstacleControl : public Component {
public:
    ObstaclePoint data;
    void Init(const ObstaclePoint& point);
    void Reset();
    void Crash(int state, SceneObject& by);  // flies off with whoever hit it
    void Deactivate();                       // out of the race, until a reset
    TYPE_OF(ObstacleControl, Component)

private:
    Ref<SceneObject> parent;
};

}  // namespace Game
