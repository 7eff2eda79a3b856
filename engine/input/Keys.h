#pragma once

namespace Engine {

// clang-format off
enum class Key {
    None,
    Left, Right, Up, Down,
    Space, Return, Escape, Backspace, Delete, Home, End, Tab, Shift, Control,  // a phone's back button is Escape
    Keypad0, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Other,  // writes something else; volume and the like are none, nor is Alt, by which one leaves the window
    PadA, PadB, PadX, PadY, PadBack, PadStart, PadLeftShoulder, PadRightShoulder, PadUp, PadDown, PadLeft, PadRight,
    Count
};
// clang-format on

constexpr bool IsOnKeyboard(Key key) { return key > Key::None && key < Key::PadA; }

// The keyboard and a gamepad's buttons, as of this frame. A key pressed and let go between two frames went down and up
// in one, and was held in it: on a slow machine a quick tap is no longer than that. While a text field has the keyboard
// nothing goes down here.
class Keys {
public:
    static bool IsHeld(Key key);
    static bool WentDown(Key key);
    static bool WentUp(Key key);
    static bool IsSecond(Key key);            // went down, as the second press of a double one
    static Key LastHeld(Key one, Key other);  // of those held the one that went down last, or none
    static bool AnyHeld();                    // any key or finger; the left mouse button is one
    static bool AnyWentDown();

private:
    friend class Input;
    static void NextFrame();
    static void Set(Key key, bool down);
    static void ReleaseAll();
};

}  // namespace Engine
