#pragma once

#include <vector>

#include "engine/input/Input.h"

union SDL_Event;

namespace Engine {

// What the system tells the open window, in the game's own words.
class SystemEvents {
public:
    static void Collect(std::vector<InputEvent>& events, double secondsAsleep);     // of the device, all in all
    static void Translate(const SDL_Event& from, std::vector<InputEvent>& events);  // nothing for what means nothing
    static bool HasTouchScreen();
};

}  // namespace Engine
