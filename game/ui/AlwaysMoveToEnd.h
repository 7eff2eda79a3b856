#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Stays in front of its siblings.
class AlwaysMoveToEnd : public Component {
public:
    void OnFrame() override;
    TYPE_OF(AlwaysMoveToEnd, Component)
};

}  // namespace Game
