#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "game/Game.h"

namespace Game::CubemapConverter {

// Six faces in a horizontal cross of 4 x 3 squares, unrolled into one picture of all directions: the middle looks
// ahead, the left and right ends back. As PNG.
std::string ConvertToEquirectangular(Texture& cross, int width, int height);

}  // namespace Game::CubemapConverter
