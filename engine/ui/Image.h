#pragma once

#include "engine/core/Type.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"

namespace Engine {

// Which part of the picture is shown, by the fill amount.
enum class FillKind { Whole, Horizontal, Vertical, Radial };  // from the left, from below, clockwise
ENUM(FillKind)

// A sprite in its rectangle, tinted. One with borders stretches between them; filled horizontally it becomes shorter
// and keeps its round ends. One that never had a sprite is a plain rectangle in its colour; one whose sprite went is
// not drawn.
class Image : public Graphic {
public:
    Ptr<Sprite> sprite;
    FillKind kind = FillKind::Whole;
    float fill = 1;
    // Of a radial fill: the angle where it begins (clockwise from the top), how far it goes when full, and its middle
    // as a fraction of the rectangle. When it covers, what lies there stays there.
    float start = 0, sweep = 360;
    Vector2 middle{0.5f};
    bool keepAspect = false;  // as large as fits, in the middle
    bool covers = false;      // keeps its form, too, but as small as fills the rectangle, and reaches beyond it

    Image() { touch = true; }
    void SetSprite(const Ptr<Sprite>& value);
    void SetKind(const FillKind& value);
    void SetFill(const float& value);  // held within 0..1; not a number counts as 0
    Rect FilledPart() const;           // in its own space; of a radial fill all of it
    bool IsEmpty() const override { return hadSprite && !sprite; }
    TYPE_OF(Image, Graphic)

protected:
    void Build(UiShape& shape, Rect rect, float pixelsPerUnit) override;

private:
    Rect Filled(Rect whole) const;
    void Slices(UiShape& shape, Rect rect, Rect uv) const;
    void Sector(UiShape& shape, Rect rect, Rect uv) const;
    bool hadSprite = false;
};

// Any texture, also one that is drawn into while it shows.
class RawImage : public Graphic {
public:
    Ptr<Texture> texture;
    Rect part{0, 0, 1, 1};  // of the texture
    bool keepAspect = false;
    bool covers = false;
    RawImage() { touch = true; }
    void SetTexture(const Ptr<Texture>& value);
    TYPE_OF(RawImage, Graphic)

protected:
    void Build(UiShape& shape, Rect rect, float pixelsPerUnit) override;
};

}  // namespace Engine
