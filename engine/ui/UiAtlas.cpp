#include "engine/ui/UiAtlas.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/draw/Texture.h"
#include "engine/draw/Window.h"

namespace Engine {

UiAtlas& UiAtlas::Shared() {
    static UiAtlas atlas;
    return atlas;
}

namespace {
class AtlasTexture : public Texture {
public:
    explicit AtlasTexture(int side) {
        width = height = side;
        wrap = Wrap::Clamp;
        filter = Filter::Bilinear;
    }

private:
    void Create() override {
        Window::EnsureOpen();
        if (!id) glGenTextures(1, &id);
        glBindTexture(GL_TEXTURE_2D, id);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        SetParameters();
        created = true;
    }
};
}  // namespace

UiAtlas::UiAtlas() : texture(New<AtlasTexture>(Side)) { Clear(); }

void UiAtlas::Apply() {
    if (pieces.empty()) return;
    texture->Bind(0);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (const Piece& piece : pieces)
        glTexSubImage2D(GL_TEXTURE_2D, 0, piece.x, piece.y, piece.width, piece.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        piece.pixels.data());
    pieces.clear();
}

void UiAtlas::Clear() {
    constexpr int White = 4;
    pieces.clear();
    pieces.push_back({0, 0, White, White, std::vector<uint8_t>(White * White * 4, 255)});
    x = White;
    y = 0;
    rowHeight = White;
}

// Each picture gets a border of its own outermost pixels, so that nothing of its neighbours shows at its edges.
Rect UiAtlas::Insert(int width, int height, const uint8_t* rgba) {
    const int wide = width + 2, high = height + 2;
    if (width <= 0 || height <= 0 || wide > Side || high > Side) return {};
    if (x + wide > Side) x = 0, y += rowHeight, rowHeight = 0;
    if (y + high > Side) {
        Clear();
        ++generation;
    }
    Piece piece{x, y, wide, high, std::vector<uint8_t>(static_cast<size_t>(wide) * high * 4)};
    for (int row = 0; row < high; ++row) {
        const uint8_t* from = rgba + static_cast<std::ptrdiff_t>(std::clamp(row - 1, 0, height - 1)) * width * 4;
        uint8_t* to = piece.pixels.data() + static_cast<std::ptrdiff_t>(row) * wide * 4;
        std::copy_n(from, 4, to);
        std::copy_n(from, width * 4, to + 4);
        std::copy_n(from + (width - 1) * 4, 4, to + (width + 1) * 4);
    }
    Rect place{(x + 1.f) / Side, (y + 1.f) / Side, static_cast<float>(width) / Side, static_cast<float>(height) / Side};
    pieces.push_back(std::move(piece));
    x += wide;
    rowHeight = std::max(rowHeight, high);
    return place;
}

}  // namespace Engine
