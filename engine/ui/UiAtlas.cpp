#include "engine/ui/UiAtlas.h"

#include <algorithm>

#include "engine/draw/Texture.h"

namespace Engine {

UiAtlas& UiAtlas::Shared() {
    static UiAtlas atlas;
    return atlas;
}

UiAtlas::UiAtlas() : texture(New<Texture>(Side, Side)) {
    texture->wrap = Wrap::Clamp;
    texture->filter = Filter::Bilinear;
    Clear();
}

void UiAtlas::Apply() {
    if (newFrom < newTo) texture->Apply(newFrom, newTo - newFrom);
    newFrom = Side, newTo = 0;
}

void UiAtlas::Clear() {
    constexpr int White = 4;
    std::fill_n(texture->Row(0), static_cast<size_t>(Side) * Side * 4, 0);
    for (int row = 0; row < White; ++row) std::fill_n(texture->Row(row), White * 4, 255);
    x = White;
    y = 0;
    rowHeight = White;
    newFrom = 0, newTo = Side;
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
    for (int row = 0; row < high; ++row) {
        const uint8_t* from = rgba + static_cast<std::ptrdiff_t>(std::clamp(row - 1, 0, height - 1)) * width * 4;
        uint8_t* to = texture->Row(y + row) + x * 4;
        std::copy_n(from, 4, to);
        std::copy_n(from, width * 4, to + 4);
        std::copy_n(from + (width - 1) * 4, 4, to + (width + 1) * 4);
    }
    Rect place{(x + 1.f) / Side, (y + 1.f) / Side, static_cast<float>(width) / Side, static_cast<float>(height) / Side};
    newFrom = std::min(newFrom, y), newTo = std::max(newTo, y + high);
    x += wide;
    rowHeight = std::max(rowHeight, high);
    return place;
}

}  // namespace Engine
