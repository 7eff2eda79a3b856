#include "tools/roads/Picture.h"

#include <SDL_image.h>

#include <stdexcept>

namespace Tools {

void SavePicture(const std::string& file, int width, int height, std::vector<uint8_t>& rgb) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(rgb.data(), width, height, 24, width * 3, SDL_PIXELFORMAT_RGB24);
    int failed = surface ? IMG_SavePNG(surface, file.c_str()) : 1;
    SDL_FreeSurface(surface);
    if (failed) throw std::runtime_error("can't write " + file + ": " + SDL_GetError());
}

}  // namespace Tools
