#pragma once

#include <string>

#include "engine/core/Math.h"

// Draws all screen canvases as they are now, without a graphics card, into build/pictures/<name>.png.
class CanvasPicture {
public:
    static std::string Save(const std::string& name, Engine::Color back = {});  // returns the path
};
