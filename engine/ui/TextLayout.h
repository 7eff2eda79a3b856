#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/RichText.h"

namespace Engine {

// Where the letters of a text stand. Lengths in canvas units, y down from the top of the first line.
struct TextLayout {
    struct Letter {
        char32_t code;
        uint16_t style;
        float x, width;
    };
    struct Line {
        std::vector<Letter> letters;
        float width = 0;     // without blanks at the end
        float size = 0;      // of its largest letter
        float baseline = 0;  // below the top
        size_t first = 0;    // the letter of the text that it begins with
    };
    std::vector<Line> lines;
    float width = 0, height = 0;
    float scale = 1;     // of all sizes, when the text had to shrink
    bool isCut = false;  // ends in "…"

    // How a text that is too long fits: it shrinks to `least` of its size, never below SmallestText, then ends in "…".
    struct Fit {
        float width = 0, height = 0;  // 0: no limit
        bool wrap = false;            // breaks into lines at blanks
        float least = 0.85f;
        float lineHeight = 1.3f;  // of the text size
    };
    static constexpr float SmallestText = 14;
    static TextLayout Make(const StyledText& text, const Fit& fit);
};

}  // namespace Engine
