#pragma once

#include "engine/core/Math.h"

namespace Engine {

// Two fingers that a mouse wheel moves, for all that is zoomed or turned with two fingers.
class WheelPinch {
public:
    static void Turn(Vector2 around, float notches, bool turns);
    static void NextFrame();  // moves the fingers; they are lifted when the wheel has come to rest
    static void Clear();
};

}  // namespace Engine
