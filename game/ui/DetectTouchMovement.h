#pragma once

#include "game/Game.h"

namespace Game {

// What two fingers do in this frame, for cameras and editors: call Calculate, then read. All is 0 unless exactly two
// fingers are down and one of them moved.
class DetectTouchMovement {
public:
    static void Calculate();
    static Vector2 Place();      // of the first finger; of the mouse, when its wheel is the two
    static float PinchFactor();  // how many times as far apart as a frame ago; 1 when that can't be said
    static inline float pinchDistance = 0, pinchDistanceDelta = 0;  // pixels; above 0: apart
    static inline float turnAngle = 0;                              // degrees from the right, counter-clockwise
    static inline float turnAngleDelta = 0;                         // degrees times pi / 2
};

}  // namespace Game
