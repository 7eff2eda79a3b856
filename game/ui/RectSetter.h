#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Places the object beside it by bound values: <RectSetter scale="{MarkerScale}"/>. What isn't named stays as it is.
class RectSetter : public Component {
public:
    Vector3 position{0};            // in parts of the canvas, from its lower left corner; for children of the canvas
    Vector3 rotation{0}, scale{1};  // degrees
    Vector2 offsetMin{0}, offsetMax{0};  // of the lower left and the upper right corner, from their anchors
    void SetPosition(const Vector3& value);
    void SetRotation(const Vector3& value);
    void SetScale(const Vector3& value);
    void SetOffsetMin(const Vector2& value);
    void SetOffsetMax(const Vector2& value);
    TYPE_OF(RectSetter, Component)
};

}  // namespace Game
