#include "engine/ui/Image.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/Texture.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

ENUM_VALUES(FillKind, Whole, Horizontal, Vertical, Radial)
FIELDS(Image, (sprite, Set<&Image::SetSprite>()), (kind, Set<&Image::SetKind>()), (fill, Set<&Image::SetFill>()), start,
       sweep, middle, keepAspect, covers)
FIELDS(RawImage, (texture, Set<&RawImage::SetTexture>()), part, keepAspect, covers)

namespace {

Rect Inside(Rect rect, Vector2 picture) {
    if (picture.x <= 0 || picture.y <= 0) return rect;
    Vector2 size = picture * std::min(rect.width / picture.x, rect.height / picture.y);
    Vector2 centre = rect.Centre();
    return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}
// What is too much lies beyond the edges.
Rect Around(Rect rect, Vector2 picture, Vector2 middle) {
    if (picture.x <= 0 || picture.y <= 0) return rect;
    const Vector2 size = picture * std::max(rect.width / picture.x, rect.height / picture.y);
    return {rect.x + (rect.width - size.x) * middle.x, rect.y + (rect.height - size.y) * middle.y, size.x, size.y};
}

}  // namespace

void Image::SetSprite(const Ptr<Sprite>& value) {
    bool wasEmpty = IsEmpty();
    hadSprite = true;
    if (sprite == value && wasEmpty == IsEmpty()) return;
    sprite = value;
    Changed();
    if (wasEmpty != IsEmpty() && Find<LayoutElement>()) RectTransform::LayoutChanged();
}

void Image::SetKind(const FillKind& value) {
    if (kind != value) kind = value, Changed();
}

void Image::SetFill(const float& value) {
    float held = std::isnan(value) ? 0 : Clamp01(value);
    if (fill != held) fill = held, Changed();
}

Rect Image::Filled(Rect whole) const {
    if (kind == FillKind::Horizontal) whole.width *= fill;
    if (kind == FillKind::Vertical) whole.height *= fill;
    return whole;
}
Rect Image::FilledPart() const { return Filled(RectTransform::Of(Object()).GetRect()); }

void Image::Build(UiShape& shape, Rect rect, float pixelsPerUnit) {
    if (IsEmpty()) return;
    if (kind != FillKind::Whole && fill == 0) return;
    const bool slices = sprite && sprite->Stretches() && kind != FillKind::Radial;
    if (sprite && keepAspect) rect = Inside(rect, sprite->size);
    if (sprite && covers) rect = Around(rect, sprite->size, middle);
    Sprite::Picture picture{UiAtlas::Shared().GetTexture(), UiAtlas::White()};
    if (sprite) picture = sprite->At((slices ? sprite->size : Vector2(rect.width, rect.height)) * pixelsPerUnit);
    shape.texture = picture.texture;
    if (kind == FillKind::Radial) return Sector(shape, rect, picture.uv);
    shape.sharp = UiShape::Sharp::Corners;
    rect = Filled(rect);
    if (slices) return Slices(shape, rect, picture.uv);
    shape.Add(rect, Filled(picture.uv), Tint());
}

// Borders that find no room shrink together, so that a short bar is still a round one. One that only begins to fill is
// a small dot: as high as the bar it would stand out of its round end.
void Image::Slices(UiShape& shape, Rect rect, Rect uv) const {
    Vector4 border = sprite->border;
    Vector2 size = sprite->size;
    float across = std::min(1.f, rect.width / std::max(border.x + border.z, 0.001f));
    if (kind == FillKind::Horizontal) {
        float less = std::min(rect.height, border.y + border.w) * (1 - across);
        rect.y += less / 2, rect.height -= less;
    }
    float down = std::min(1.f, rect.height / std::max(border.y + border.w, 0.001f));
    float both = std::min(across, down);
    const std::array<float, 4> x{rect.x, rect.x + border.x * both, rect.Right() - border.z * both, rect.Right()};
    const std::array<float, 4> y{rect.y, rect.y + border.w * both, rect.Top() - border.y * both, rect.Top()};
    const std::array<float, 4> u{uv.x, uv.x + uv.width * border.x / size.x, uv.Right() - uv.width * border.z / size.x,
                                 uv.Right()};
    const std::array<float, 4> v{uv.y, uv.y + uv.height * border.w / size.y, uv.Top() - uv.height * border.y / size.y,
                                 uv.Top()};
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            Rect place{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (place.width <= 0 || place.height <= 0) continue;
            shape.Add(place, {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, Tint());
        }
}

// A fan of triangles whose outer sides lie on the rectangle's edges, so it breaks at each of the four corners.
void Image::Sector(UiShape& shape, Rect rect, Rect uv) const {
    const Vector2 size(rect.width, rect.height), centre = size * middle;
    auto corner = [&](Vector2 at) {
        Vector2 share = at / size;
        return UiShape::Corner{
            {rect.x + at.x, rect.y + at.y}, {uv.x + uv.width * share.x, uv.y + uv.height * share.y}, Tint()};
    };
    auto edge = [&](float degrees) {  // where a ray from the middle leaves the rectangle
        Vector2 way(std::sin(degrees * DegreesToRadians), std::cos(degrees * DegreesToRadians));
        Vector2 room((way.x > 0 ? size.x - centre.x : centre.x) / std::max(std::abs(way.x), 1e-6f),
                     (way.y > 0 ? size.y - centre.y : centre.y) / std::max(std::abs(way.y), 1e-6f));
        return corner(centre + way * std::min(room.x, room.y));
    };
    const float length = sweep * fill;
    std::vector<float> stops{0, length};
    for (Vector2 far : {Vector2(0, 0), {size.x, 0}, {0, size.y}, size}) {
        float degrees = std::atan2(far.x - centre.x, far.y - centre.y) * RadiansToDegrees;
        if (float from = Repeat(degrees - start, 360); from < length) stops.push_back(from);
    }
    std::sort(stops.begin(), stops.end());
    for (size_t i = 1; i < stops.size(); ++i)
        if (stops[i] > stops[i - 1])
            shape.AddTriangle(corner(centre), edge(start + stops[i - 1]), edge(start + stops[i]));
}

void RawImage::SetTexture(const Ptr<Texture>& value) {
    if (texture != value) texture = value, Changed();
}

void RawImage::Build(UiShape& shape, Rect rect, float) {
    if (!texture) return;
    shape.texture = texture;
    const Vector2 size(texture->Width() * part.width, texture->Height() * part.height);
    if (keepAspect) rect = Inside(rect, size);
    if (covers) rect = Around(rect, size, Vector2(0.5f));
    shape.Add(rect, part, Tint());
}

}  // namespace Engine
