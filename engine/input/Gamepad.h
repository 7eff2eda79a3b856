#pragma once

#include <vector>

#include "engine/input/Input.h"

union SDL_Event;

namespace Engine {

// The gamepad that was plugged in last. Its buttons are keys, its left stick is Input::Stick.
class Gamepad {
public:
    static bool Rumble(float strength, int milliseconds);  // 0..1; false when there is none that can
    static bool Translate(const SDL_Event& from, std::vector<InputEvent>& events);  // false when it is no such event
};

}  // namespace Engine
