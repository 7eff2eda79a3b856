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
    float minScale = 0, middleScale = 1, maxScale = 1.2f;
    float closeAnimationTime = 0.25f, delayAfterClose = 2;  // the second from the beginning of the first

    Task<> Close();  // shrinks, and is over when another button may come
    void OnEnabled() override;
    void OnDisabled() override { StopAllTasks(); }
    TYPE_OF(ButtonAnimationController, Component)

private:
    Task<> Animate();
    Task<> Shrink();
    Task<> ScaleTo(float size, float seconds);
};

}  // namespace Game
