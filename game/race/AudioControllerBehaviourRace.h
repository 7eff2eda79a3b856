#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class CarControl;

// The wind of a race, as loud as the car is fast.
class AudioControllerBehaviourRace : public Component {
public:
    static void Create(CarControl& carControl);
    static void Stop();
    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(AudioControllerBehaviourRace, Component)

private:
    static constexpr const char* sound = "wind";
    static constexpr float maxSpeed = 100;
    Ref<CarControl> controlComp;
};

}  // namespace Game
