#pragma once

#include "game/car/ObstacleControl.h"
#include "game/frame/Singleton.h"
#include "game/rules/RaceData.h"

namespace Game {

class ObstaclesController : public Singleton<ObstaclesController> {
public:
    void Init(const RaceData& race);  // nothing for a race without obstacles
    void Reset();
    TYPE_OF(ObstaclesController, Component)

private:
    List<Ref<ObstacleControl>> obstacleList;
};

}  // namespace Game
