#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "game/frame/LocalizeRichText.h"

namespace Game {

class Car;

// On the bar that tells how much of the way is done: the road's name, and a tick for each rival.
class RaceWayController : public Component {
public:
    Ref<LocalizeRichText> road;
    Ptr<Template> tick;

    void OnCreated() override;
    void OnLateFrame() override;
    TYPE_OF(RaceWayController, Component)

private:
    struct Tick {
        Ref<SceneObject> object;
        Weak<Car> rival;
    };
    std::vector<Tick> ticks;
};

}  // namespace Game
