#pragma once

#include "engine/core/Math.h"

namespace Engine {

class Button;

struct Tap {                                   // where and when a finger was lifted
    static constexpr float SamePlace = 0.02f;  // of the screen's width: as steady as a mouse, or a double click
    Vector2 pixel{0};
    double time = -1;  // real seconds

    bool IsNear(Vector2 other) const;
    double Age() const;  // real seconds; what he does while a picture takes long still follows the one before
};

// Who taps on in one place, whatever he meets there, hasn't read it. A careful button (`engine/ui/Button.h`) that he
// meets so is dim and deaf until he has paused. Who insists on it for some seconds is heard, once.
class HastyTaps {
public:
    // A press on that button, if it is one. Chosen: what he pressed before is still there, so he sees both.
    static bool Refuses(Button* button, Vector2 pixel, bool isChosen);
    static void Add(Vector2 pixel);    // a finger was lifted there
    static void Hover(Vector2 pixel);  // of the mouse, which doesn't scatter: who moves it on has looked where to
    static void Forget();              // he has looked
};

}  // namespace Engine
