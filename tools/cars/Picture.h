#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Cars {

using namespace Engine;

// A picture in the making: plain colours 0..1, the first row at the bottom.
class Picture {
public:
    Picture(int width, int height, Vector4 color = Vector4(0, 0, 0, 1))
        : width(width), height(height), pixels(static_cast<size_t>(width) * height, color) {}

    Vector4& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    const Vector4& At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
    void Fill(int x, int y, int w, int h, Vector4 color);
    template <class Color>
    void Draw(const Color& color) {  // color(u, v), both within 0..1
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) At(x, y) = color((x + 0.5f) / width, (y + 0.5f) / height);
    }
    void Save(const std::string& file) const;  // PNG; throws when it can't be written

    const int width, height;

private:
    std::vector<Vector4> pixels;
};

float Noise(int x, int y);  // 0..1, always the same

}  // namespace Cars
