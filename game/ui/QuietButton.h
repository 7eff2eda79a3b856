#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// The button beside it can be pressed once nobody has touched the screen for a while. For what can't be undone: small
// children tap on whatever comes up, and who means it stops to read.
class QuietButton : public Component {
public:
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(QuietButton, Component)

private:
    double touched = 0;  // real seconds
};

}  // namespace Game
