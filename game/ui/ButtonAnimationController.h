#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Makes a button pulse while it is enabled, in game time. It grows about its pivot.
class ButtonAnimationController : public Component {
public:
    bool startWithOpenAnimation = false;  // grows out of nothing first
    float animationTime = 0.25f;          // of that, in seconds
    float idleAnimationTime = 0.5f;       // from one size to the other
    float middleScale = 1, maxScale = 1.2f;

    void OnEnabled() override;
    void OnDisabled() override { StopAllTasks(); }
    TYPE_OF(ButtonAnimationController, Component)

private:
    Task<> Animate();
    Task<> ScaleTo(float size, float seconds);
};

}  // namespace Game
