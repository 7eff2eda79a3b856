#pragma once

#include <cstdint>

#include "engine/core/List.h"
#include "engine/core/Math.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger = 0;  // 0..9, the lowest free one; so the mouse, with its left button, is finger 0
    TouchPhase phase = TouchPhase::Began;
    Vector2 position{0};   // pixels, y up
    Vector2 delta{0};      // since the last frame
    bool isWheel = false;  // one of the two that a mouse wheel stands for
};

// The fingers on the screen, as of this frame. Every one is seen once as began and once as ended or cancelled, however
// short it was. A mouse wheel that no widget takes is two fingers around the pointer: they pinch, or turn with Shift.
// A finger has the same number as its pointer in PointerRouter.
class Touches {
public:
    static constexpr int Most = 10;
    static const List<Touch>& All();
    static int Count() { return All().Count(); }
    static int Held();  // without those that were lifted since the last frame

private:
    friend class Input;
    friend class WheelPinch;
    static void NextFrame();
    // `source`: what the system calls the finger. Each returns the finger's number, -1 when there is none.
    static int Begin(int64_t source, Vector2 position, bool isWheel = false);
    static int Move(int64_t source, Vector2 position);
    static int End(int64_t source, bool cancelled);
    static void CancelAll();
    static void Clear();
};

}  // namespace Engine
