#pragma once

#include "game/frame/Singleton.h"
#include "game/race/TrafficData.h"
#include "game/rules/RaceData.h"

namespace Game {

// Something that stands on the road until it is knocked away.
class ObstacleControl : public Component {
public:
    ObstaclePoint data;
    void Init(const ObstaclePoint& point);
    void Reset();
    void Crash(int state, SceneObject& by);  // flies off with whoever hit it
    TYPE_OF(ObstacleControl, Component)

private:
    Ref<SceneObject> parent;
};

class ObstaclesController : public Singleton<ObstaclesController> {
public:
    void Init(const RaceData& race);  // nothing for a race without obstacles
    void Reset();
    TYPE_OF(ObstaclesController, Component)

private:
    List<Ref<ObstacleControl>> obstacleList;
};

}  // namespace Game
