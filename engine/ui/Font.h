#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"

namespace Engine {

// A typeface. Measures are fractions of the text size and the same at every screen size, so a text breaks at the same
// word everywhere.
class Font {
public:
    // "Fonts/Play-Regular". None when it is missing (a warning) or broken (an error).
    static Ptr<Font> Load(const std::string& name);
    // Of the UI. The other weight when one is missing; without either, letters take room but show nothing.
    static const Ptr<Font>& Default(bool bold);

    std::string name;
    float Advance(char32_t letter) const;
    float CapHeight() const { return capHeight; }
    bool Has(char32_t letter) const;

    struct Letter {
        Vector2 corner{0}, size{0};  // lower left corner from the pen, in pixels
        Rect uv;
    };
    // At that text size, `aside` of a pixel further right; kept in the shared atlas.
    const Letter& Picture(char32_t letter, float pixels, float aside = 0);

    // The same as pixels, RGBA, white with the letter's alpha, first row at the bottom; empty for a blank.
    std::vector<uint8_t> Draw(char32_t letter, float pixels, Letter& place, float aside = 0) const;

    Font();
    ~Font();

private:
    struct Face;
    void Open(std::string bytes);
    unsigned Index(char32_t letter) const;
    std::unique_ptr<Face> face;
    float capHeight = 0.7f;
    mutable std::unordered_map<char32_t, float> advances;
    std::unordered_map<uint64_t, Letter> pictures;
    unsigned generation = 0;
};

}  // namespace Engine
