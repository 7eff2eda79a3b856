#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"

namespace Engine {

class Texture;

// One texture for all the small pictures of the UI, letters and sprites, so that whole screens are drawn in a few goes.
// They are kept in the very size in which they are shown. When it is full it begins anew, and everybody who kept a
// place in it asks again; when that is too much for it, it grows.
class UiAtlas {
public:
    static UiAtlas& Shared();
    static constexpr int LargestPicture = 400;  // pixels; larger ones keep a texture of their own

    // Pixels as RGBA, first row at the bottom. Returns the place as uv.
    Rect Insert(int width, int height, const uint8_t* rgba);
    const Ptr<Texture>& GetTexture() const { return texture; }
    // A place that is all white: plain rectangles are drawn from it.
    static Rect White() { return {1.5f / Smallest, 1.5f / Smallest, 1.f / Smallest, 1.f / Smallest}; }
    unsigned Generation() const { return generation; }
    void Apply();  // brings what is new to the graphics card, which alone keeps it

private:
    UiAtlas();
    void Clear();
    void Grow();
    static constexpr int Smallest = 2048, Largest = 4096;  // pixels
    int side = Smallest;
    int x = 0, y = 0, rowHeight = 0;
    int applied = 0;  // how often since it began anew
    struct Piece {
        int x, y, width, height;
        std::vector<uint8_t> pixels;
    };
    std::vector<Piece> pieces;  // not yet on the card
    unsigned generation = 1;
    Ptr<Texture> texture;
};

}  // namespace Engine
