#pragma once

#include "game/frame/Singleton.h"

namespace Game {

// Where a race scene holds its road. Only the one that is driven exists: a second would cost as much memory again and
// is never in sight.
class RaceRoad : public Singleton<RaceRoad> {
public:
    void Show(const std::string& road);  // in place of the one that is there
    TYPE_OF(RaceRoad, Component)

private:
    std::string shown;
    Ref<SceneObject> object;
};

}  // namespace Game
