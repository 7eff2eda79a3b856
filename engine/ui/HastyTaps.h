#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Button;

struct Tap {                                   // where and when a finger was lifted
    static constexpr float SamePlace = 0.02f;  // of the screen's width: as steady as a mouse, or a double click
    Ref<SceneObject> widget;                   // what it had pressed, or else met; none if it came unread
    Vector2 pixel{-10000};                     // nowhere
    double time = -1;                          // real seconds

    bool IsNear(Vector2 other) const;
    double Age() const;  // real seconds; what he does while a picture takes long still follows the one before
};

// Who taps on where something else has been hasn't read what lies there now. A careful button (`engine/ui/Button.h`)
// that he meets so is dim and deaf until he has paused.
class HastyTaps {
public:
    static bool Refuses(Button* button, Vector2 pixel);  // a press on that one, if there is one
    static void Add(Tap tap, bool wasThere);             // what lies there now, when the finger came down
    static void Hover(Vector2 pixel);  // of the mouse, which doesn't scatter: who moves it on has looked where to
    static void Forget();              // he has looked
};

}  // namespace Engine
