#include "tools/cars/Picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Cars {

void Picture::Fill(int x, int y, int w, int h, Vector4 color) {
    for (int j = y; j < y + h; ++j)
        for (int i = x; i < x + w; ++i) At(i, j) = color;
}

void Picture::Save(const std::string& file) const {
    std::vector<uint8_t> bytes;
    bytes.reserve(pixels.size() * 4);
    for (int y = height - 1; y >= 0; --y)
        for (int x = 0; x < width; ++x)
            for (int i = 0; i < 4; ++i)
                bytes.push_back(static_cast<uint8_t>(std::lround(std::clamp(At(x, y)[i], 0.f, 1.f) * 255)));
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!saved) throw std::runtime_error("can't write " + file + ": " + SDL_GetError());
}

float Noise(int x, int y) {
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return static_cast<float>((h ^ (h >> 16)) & 0xffff) / 65535.f;
}

}  // namespace Cars
