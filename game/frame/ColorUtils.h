#pragma once

#include <string>
#include <string_view>

#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "game/Game.h"

namespace Game::ColorUtils {

std::string ColorToHexRGB(Color color);  // "FF8000"; channels are cut off, not rounded
std::string ColorToHexRGBA(Color color);
// Without a leading "#", in either case; what stands behind is passed over. Throw FormatError.
Color HexToColorRGB(std::string_view text);
Color HexToColorRGBA(std::string_view text);

// Pictures as lists of pixels, row by row from the bottom.
using Pixels = List<Color>;
inline Color GetColor(const Pixels& pixels, int x, int y, int width) {
    return pixels[static_cast<size_t>(x + y * width)];
}
inline void SetColor(Pixels& pixels, int x, int y, int width, Color color) {
    pixels[static_cast<size_t>(x + y * width)] = color;
}
void LerpColors(Pixels& base, const Pixels& composite, int width, int height);  // by the composite's alpha
Pixels FlipRight(const Pixels& pixels, int width, int height);                  // a quarter turn

}  // namespace Game::ColorUtils
