#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// A camera that stands still sways a little around where it looked when this was switched on.
class CameraIdleAnimationDefault : public Component {
public:
    float totalTime = 4;        // seconds a swing
    Vector3 maxRange{1, 1, 0};  // degrees each way
    void ChangeSettings(Vector3 range, float seconds);
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CameraIdleAnimationDefault, Component)

private:
    Vector3 initial{0}, start{0}, end{0};
    float time = 0;
};

}  // namespace Game
