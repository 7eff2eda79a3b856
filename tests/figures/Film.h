#pragma once

#include <string>

#include "engine/core/Pointers.h"

namespace Engine {
class Texture;
}

namespace Figures {

// Pictures of the screen one after another, on sheets that show some seconds at a glance: what blinks, jumps or pops up
// is seen only so. Rows run from left to right, the first one on top.
class Film {
public:
    explicit Film(std::string path);  // of its sheets: "path-1.png", "path-2.png" ...
    Film(const Film&) = delete;
    ~Film();
    void Take();
    void Cut();  // what follows begins on another sheet

private:
    static constexpr int Across = 5, Down = 5;
    std::string path;
    Engine::Ptr<Engine::Texture> sheet;
    int taken = 0, sheets = 0;  // on this one; full ones
    int width = 0, height = 0;  // of a picture there, in pixels
};

}  // namespace Figures
