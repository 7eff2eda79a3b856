#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/MeshRenderer.h"
#include "game/Game.h"

namespace Game {

// Light on the road: a flat patch around its object, that grows wider along its way.
class GroundLight : public MeshRenderer {
public:
    float length = 4, nearWidth = 3, farWidth = 3;  // metres
    Color color{1, 1, 1};
    void OnCreated() override;
    TYPE_OF(GroundLight, MeshRenderer)
};

}  // namespace Game
