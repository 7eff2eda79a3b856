#pragma once

#include <vector>

#include "engine/input/Input.h"

namespace Engine {

// What the system tells the open window, in the game's own words.
class SystemEvents {
public:
    static void Collect(std::vector<InputEvent>& events);
    static bool HasTouchScreen();
};

}  // namespace Engine
