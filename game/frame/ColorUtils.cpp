#include "game/frame/ColorUtils.h"

#include <charconv>

#include "engine/core/Errors.h"
#include "engine/core/Format.h"

namespace Game::ColorUtils {

// In double precision every byte comes back unchanged.
static int Byte(float channel) { return static_cast<int>(static_cast<double>(channel) * 255 + 1e-5); }

static unsigned ByteAt(std::string_view text, size_t place) {
    std::string_view piece = text.substr(std::min(2 * place, text.size()), 2);
    unsigned value = 0;  // which takes no sign
    auto [end, fault] = std::from_chars(piece.data(), piece.data() + piece.size(), value, 16);
    if (piece.size() < 2 || fault != std::errc() || end != piece.data() + 2)
        throw FormatError("\"" + std::string(text) + "\" is no colour in hexadecimal digits");
    return value;
}

std::string ColorToHexRGB(Color color) {
    return Format("{0:X2}{1:X2}{2:X2}", Byte(color.r), Byte(color.g), Byte(color.b));
}

std::string ColorToHexRGBA(Color color) { return ColorToHexRGB(color) + Format("{0:X2}", Byte(color.a)); }

Color HexToColorRGB(std::string_view text) {
    return Color::FromBytes(ByteAt(text, 0), ByteAt(text, 1), ByteAt(text, 2));
}

Color HexToColorRGBA(std::string_view text) {
    return Color::FromBytes(ByteAt(text, 0), ByteAt(text, 1), ByteAt(text, 2), ByteAt(text, 3));
}

void LerpColors(Pixels& base, const Pixels& composite, int width, int height) {
    for (size_t i = 0; i < static_cast<size_t>(width * height); ++i)
        base[i] = Lerp(base[i], composite[i], composite[i].a);
}

Pixels FlipRight(const Pixels& pixels, int width, int height) {
    Pixels turned(pixels.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) SetColor(turned, y, width - 1 - x, height, GetColor(pixels, x, y, width));
    return turned;
}

}  // namespace Game::ColorUtils
