#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/input/Keys.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// Something that the player or the system did. Positions are pixels, y up.
struct InputEvent {
    enum class Kind {
        FingerDown,
        FingerMove,
        FingerUp,
        FingerCancel,
        MouseMove,
        MouseDown,
        MouseUp,
        Wheel,
        KeyDown,  // again and again while it is held, with `repeated`
        KeyUp,
        Text,
        Stick,
        PadGone,  // the gamepad: nobody tells any more what is let go on it
        Tilt,
        Away,  // another window is in use
        Hide,  // nobody sees the game any more
        Show,
        Resize,
        Quit
    };
    Kind kind;
    int64_t finger = 0;   // any number that tells them apart
    Vector2 position{0};  // of finger and mouse; the size of Resize; where the stick is, -1..1
    PointerButton button = PointerButton::Left;
    Vector2 notches{0};  // of the wheel
    Key key = Key::None;
    bool repeated = false;
    std::string text;
    Vector3 tilt{0};
};

enum class InputMeans { Fingers, Keyboard, Gamepad };

// Brings what players do to the game, once a frame: fingers to Touches, keys to Keys, both to the UI; pause and quit to
// the loop.
class Input {
public:
    // As if the system had told it: acts in the next frame. For tests and demonstrations.
    static void Inject(InputEvent event);

    static Vector2 MouseDelta();  // since the last frame
    static Vector2 Wheel();       // notches of this frame
    static bool IsMouseHeld(PointerButton button);
    static Vector2 Stick();  // the gamepad's left one
    static bool IsHidden();  // nobody sees the game
    // Of what hints should speak: what the player used last and still has, and at first what his device has.
    static InputMeans Means();
    static Vector3 Tilt();  // where down is: x 1 when the right edge points there, y -1 when it stands upright

    static void Reset();  // nothing is held, nothing waits

private:
    friend struct InputStep;
    static void NextFrame();
    static void Take(const InputEvent& event);
    static void TakeFinger(const InputEvent& event);
    static void TakeMouse(const InputEvent& event);
    static void TakeWheel(const InputEvent& event);
    static void TakeKey(const InputEvent& event);
    static void TakeStick(const InputEvent& event);
    static void TakeAwayPad();
    static void SetHidden(bool hidden);
    static void ReleaseAll();
};

}  // namespace Engine
