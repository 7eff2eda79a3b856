#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Engine {

struct TextStyle {
    Color colour{1, 1, 1};
    bool bold = false, italic = false;
    float size = 16;
    bool operator==(const TextStyle&) const = default;
};

// A text taken apart into letters and styles. Tags: <b>, <i>, <color=#RRGGBB>, <color=name>, <size=n>, nested, in
// capitals too. A tag that is unknown, wrong or never closed is shown as it stands.
struct StyledText {
    struct Letter {
        char32_t code;
        uint16_t style;
    };
    std::vector<Letter> letters;
    std::vector<TextStyle> styles;

    static StyledText Read(std::string_view text, const TextStyle& style);
    static StyledText Plain(std::string_view text, const TextStyle& style);  // no tags
};

// Broken UTF-8 gives U+FFFD for each wrong byte.
std::u32string FromUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view text);

}  // namespace Engine
