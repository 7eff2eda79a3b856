#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "game/Game.h"

// The usual colours by their usual names, and a few of the game's own. Plain 8-bit values.
namespace Game::Colors {

constexpr Color Rgba(uint32_t rgba) {
    auto channel = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

inline constexpr Color aliceblue = Rgba(0xF0F8FFFF);
inline constexpr Color antiquewhite = Rgba(0xFAEBD7FF);
inline constexpr Color aqua = Rgba(0x00FFFFFF);
inline constexpr Color aquamarine = Rgba(0x7FFFD4FF);
inline constexpr Color azure = Rgba(0xF0FFFFFF);
inline constexpr Color beige = Rgba(0xF5F5DCFF);
inline constexpr Color bisque = Rgba(0xFFE4C4FF);
inline constexpr Color black = Rgba(0x000000FF);
inline constexpr Color blanchedalmond = Rgba(0xFFEBCDFF);
inline constexpr Color blue = Rgba(0x0000FFFF);
inline constexpr Color blueviolet = Rgba(0x8A2BE2FF);
inline constexpr Color brown = Rgba(0xA52A2AFF);
inline constexpr Color burlywood = Rgba(0xDEB887FF);
inline constexpr Color cadetblue = Rgba(0x5F9EA0FF);
inline constexpr Color chartreuse = Rgba(0x7FFF00FF);
inline constexpr Color chocolate = Rgba(0xD2691EFF);
inline constexpr Color coral = Rgba(0xFF7F50FF);
inline constexpr Color cornflowerblue = Rgba(0x6495EDFF);
inline constexpr Color cornsilk = Rgba(0xFFF8DCFF);
inline constexpr Color crimson = Rgba(0xDC143CFF);
inline constexpr Color cyan = Rgba(0x00FFFFFF);
inline constexpr Color darkblue = Rgba(0x00008BFF);
inline constexpr Color darkcyan = Rgba(0x008B8BFF);
inline constexpr Color darkgoldenrod = Rgba(0xB8860BFF);
inline constexpr Color darkgray = Rgba(0xA9A9A9FF);
inline constexpr Color darkgreen = Rgba(0x006400FF);
inline constexpr Color darkkhaki = Rgba(0xBDB76BFF);
inline constexpr Color darkmagenta = Rgba(0x8B008BFF);
inline constexpr Color darkolivegreen = Rgba(0x556B2FFF);
inline constexpr Color darkorange = Rgba(0xFF8C00FF);
inline constexpr Color darkorchid = Rgba(0x9932CCFF);
inline constexpr Color darkred = Rgba(0x8B0000FF);
inline constexpr Color darksalmon = Rgba(0xE9967AFF);
inline constexpr Color darkseagreen = Rgba(0x8FBC8FFF);
inline constexpr Color darkslateblue = Rgba(0x483D8BFF);
inline constexpr Color darkslategray = Rgba(0x2F4F4FFF);
inline constexpr Color darkturquoise = Rgba(0x00CED1FF);
inline constexpr Color darkviolet = Rgba(0x9400D3FF);
inline constexpr Color deeppink = Rgba(0xFF1493FF);
inline constexpr Color deepskyblue = Rgba(0x00BFFFFF);
inline constexpr Color dimgray = Rgba(0x696969FF);
inline constexpr Color dodgerblue = Rgba(0x1E90FFFF);
inline constexpr Color firebrick = Rgba(0xB22222FF);
inline constexpr Color floralwhite = Rgba(0xFFFAF0FF);
inline constexpr Color forestgreen = Rgba(0x228B22FF);
inline constexpr Color fuchsia = Rgba(0xFF00FFFF);
inline constexpr Color gainsboro = Rgba(0xDCDCDCFF);
inline constexpr Color ghostwhite = Rgba(0xF8F8FFFF);
inline constexpr Color gold = Rgba(0xFFD700FF);
inline constexpr Color goldenrod = Rgba(0xDAA520FF);
inline constexpr Color gray = Rgba(0x808080FF);
inline constexpr Color grey = Rgba(0x808080FF);
inline constexpr Color green = Rgba(0x008000FF);
inline constexpr Color greenyellow = Rgba(0xADFF2FFF);
inline constexpr Color honeydew = Rgba(0xF0FFF0FF);
inline constexpr Color hotpink = Rgba(0xFF69B4FF);
inline constexpr Color indianred = Rgba(0xCD5C5CFF);
inline constexpr Color indigo = Rgba(0x4B0082FF);
inline constexpr Color ivory = Rgba(0xFFFFF0FF);
inline constexpr Color khaki = Rgba(0xF0E68CFF);
inline constexpr Color lavender = Rgba(0xE6E6FAFF);
inline constexpr Color lavenderblush = Rgba(0xFFF0F5FF);
inline constexpr Color lawngreen = Rgba(0x7CFC00FF);
inline constexpr Color lemonchiffon = Rgba(0xFFFACDFF);
inline constexpr Color lightblue = Rgba(0xADD8E6FF);
inline constexpr Color lightcoral = Rgba(0xF08080FF);
inline constexpr Color lightcyan = Rgba(0xE0FFFFFF);
inline constexpr Color lightgoldenrodyellow = Rgba(0xFAFAD2FF);
inline constexpr Color lightgray = Rgba(0xD3D3D3FF);
inline constexpr Color lightgreen = Rgba(0x90EE90FF);
inline constexpr Color lightpink = Rgba(0xFFB6C1FF);
inline constexpr Color lightsalmon = Rgba(0xFFA07AFF);
inline constexpr Color lightseagreen = Rgba(0x20B2AAFF);
inline constexpr Color lightskyblue = Rgba(0x87CEFAFF);
inline constexpr Color lightslategray = Rgba(0x778899FF);
inline constexpr Color lightsteelblue = Rgba(0xB0C4DEFF);
inline constexpr Color lightyellow = Rgba(0xFFFFE0FF);
inline constexpr Color lime = Rgba(0x00FF00FF);
inline constexpr Color limegreen = Rgba(0x32CD32FF);
inline constexpr Color linen = Rgba(0xFAF0E6FF);
inline constexpr Color magenta = Rgba(0xFF00FFFF);
inline constexpr Color maroon = Rgba(0x800000FF);
inline constexpr Color mediumaquamarine = Rgba(0x66CDAAFF);
inline constexpr Color mediumblue = Rgba(0x0000CDFF);
inline constexpr Color mediumorchid = Rgba(0xBA55D3FF);
inline constexpr Color mediumpurple = Rgba(0x9370DBFF);
inline constexpr Color mediumseagreen = Rgba(0x3CB371FF);
inline constexpr Color mediumslateblue = Rgba(0x7B68EEFF);
inline constexpr Color mediumspringgreen = Rgba(0x00FA9AFF);
inline constexpr Color mediumturquoise = Rgba(0x48D1CCFF);
inline constexpr Color mediumvioletred = Rgba(0xC71585FF);
inline constexpr Color midnightblue = Rgba(0x191970FF);
inline constexpr Color mintcream = Rgba(0xF5FFFAFF);
inline constexpr Color mistyrose = Rgba(0xFFE4E1FF);
inline constexpr Color moccasin = Rgba(0xFFE4B5FF);
inline constexpr Color navajowhite = Rgba(0xFFDEADFF);
inline constexpr Color navy = Rgba(0x000080FF);
inline constexpr Color oldlace = Rgba(0xFDF5E6FF);
inline constexpr Color olive = Rgba(0x808000FF);
inline constexpr Color olivedrab = Rgba(0x6B8E23FF);
inline constexpr Color orange = Rgba(0xFFA500FF);
inline constexpr Color orangered = Rgba(0xFF4500FF);
inline constexpr Color orchid = Rgba(0xDA70D6FF);
inline constexpr Color palegoldenrod = Rgba(0xEEE8AAFF);
inline constexpr Color palegreen = Rgba(0x98FB98FF);
inline constexpr Color paleturquoise = Rgba(0xAFEEEEFF);
inline constexpr Color palevioletred = Rgba(0xDB7093FF);
inline constexpr Color papayawhip = Rgba(0xFFEFD5FF);
inline constexpr Color peachpuff = Rgba(0xFFDAB9FF);
inline constexpr Color peru = Rgba(0xCD853FFF);
inline constexpr Color pink = Rgba(0xFFC0CBFF);
inline constexpr Color plum = Rgba(0xDDA0DDFF);
inline constexpr Color powderblue = Rgba(0xB0E0E6FF);
inline constexpr Color purple = Rgba(0x800080FF);
inline constexpr Color red = Rgba(0xFF0000FF);
inline constexpr Color rosybrown = Rgba(0xBC8F8FFF);
inline constexpr Color royalblue = Rgba(0x4169E1FF);
inline constexpr Color saddlebrown = Rgba(0x8B4513FF);
inline constexpr Color salmon = Rgba(0xFA8072FF);
inline constexpr Color sandybrown = Rgba(0xF4A460FF);
inline constexpr Color seagreen = Rgba(0x2E8B57FF);
inline constexpr Color seashell = Rgba(0xFFF5EEFF);
inline constexpr Color sienna = Rgba(0xA0522DFF);
inline constexpr Color silver = Rgba(0xC0C0C0FF);
inline constexpr Color skyblue = Rgba(0x87CEEBFF);
inline constexpr Color slateblue = Rgba(0x6A5ACDFF);
inline constexpr Color slategray = Rgba(0x708090FF);
inline constexpr Color snow = Rgba(0xFFFAFAFF);
inline constexpr Color springgreen = Rgba(0x00FF7FFF);
inline constexpr Color steelblue = Rgba(0x4682B4FF);
inline constexpr Color tan = Rgba(0xD2B48CFF);
inline constexpr Color teal = Rgba(0x008080FF);
inline constexpr Color thistle = Rgba(0xD8BFD8FF);
inline constexpr Color tomato = Rgba(0xFF6347FF);
inline constexpr Color turquoise = Rgba(0x40E0D0FF);
inline constexpr Color violet = Rgba(0xEE82EEFF);
inline constexpr Color wheat = Rgba(0xF5DEB3FF);
inline constexpr Color white = Rgba(0xFFFFFFFF);
inline constexpr Color whitesmoke = Rgba(0xF0F0F0FF);
inline constexpr Color yellow = Rgba(0xFFFF00FF);
inline constexpr Color yellowgreen = Rgba(0x9ACD32FF);

// Clear ones keep the colour that shows through at soft edges.
inline constexpr Color grayclear = Rgba(0x88888800);
inline constexpr Color whiteclear = Rgba(0xFFFFFF00);
inline constexpr Color blacksmoke = Rgba(0x0F0F0FFF);
inline constexpr Color blackclear = Rgba(0x00000000);

}  // namespace Game::Colors
