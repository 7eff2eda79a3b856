#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Pointers.h"

namespace Engine {

// The pixels that the UI draws from, RGBA, first row at the bottom.
class UiTexture {
public:
    static Ptr<UiTexture> Load(const std::string& name);  // a picture by its resource name; cached
    UiTexture(int width, int height) : width(width), height(height), pixels(static_cast<size_t>(width) * height * 4) {}

    std::string name;
    int Width() const { return width; }
    int Height() const { return height; }
    uint8_t* Row(int row) { return &pixels[static_cast<size_t>(row) * width * 4]; }
    const uint8_t* Row(int row) const { return &pixels[static_cast<size_t>(row) * width * 4]; }
    void Changed() { ++version; }  // the copy of the graphics card is out of date
    unsigned Version() const { return version; }

private:
    int width, height;
    std::vector<uint8_t> pixels;
    unsigned version = 1;
};

}  // namespace Engine
