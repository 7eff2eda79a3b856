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
        SetSide(side);
        wrap = Wrap::Clamp;
        filter = Filter::Bilinear;
    }
    void SetSide(int side) {  // all that stands in it is lost
        width = height = side;
        created = false;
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

UiAtlas::UiAtlas() : texture(New<AtlasTexture>(Smallest)) { Clear(); }

void UiAtlas::Apply() {
    ++applied;
    if (pieces.empty()) return;
    texture->Bind(0);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (const Piece& piece : pieces)
        glTexSubImage2D(GL_TEXTURE_2D, 0, piece.x, piece.y, piece.width, piece.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        piece.pixels.data());
    pieces.clear();
}

void UiAtlas::Grow() {
    GLint most = Smallest;
    Window::EnsureOpen();
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    if (2 * side > std::min(most, Largest)) return;
    side *= 2;
    static_cast<AtlasTexture&>(*texture).SetSide(side);
}

void UiAtlas::Clear() {
    const int White = 4 * side / Smallest;
    applied = 0;
    pieces.clear();
    pieces.push_back({0, 0, White, White, std::vector<uint8_t>(White * White * 4, 255)});
    x = White;
    y = 0;
    rowHeight = White;
}

// Each picture gets a border of its own outermost pixels, so that nothing of its neighbours shows at its edges.
Rect UiAtlas::Insert(int width, int height, const uint8_t* rgba) {
    const int wide = width + 2, high = height + 2;
    if (width <= 0 || height <= 0 || wide > side || high > side) return {};
    if (x + wide > side) x = 0, y += rowHeight, rowHeight = 0;
    if (y + high > side) {
        constexpr int Soon = 3;  // canvases of the scene and of the screen apply it by turns
        if (applied < Soon) Grow();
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
    const float all = static_cast<float>(side);
    Rect place{(x + 1) / all, (y + 1) / all, width / all, height / all};
    pieces.push_back(std::move(piece));
    x += wide;
    rowHeight = std::max(rowHeight, high);
    return place;
}

}  // namespace Engine
