#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Lets the dark image behind a dialog come up together with its frame.
class Veil : public Component {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(Veil, Component)

private:
    void Show();
    float whole = 0, seen = 0;  // opacity; the part of the way that is done
};

}  // namespace Game
