#include "engine/ui/Graphic.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

FIELDS(Graphic, (colour, Set<&Graphic::SetColour>()), touch, mutes)

void UiShape::Add(Rect place, Rect uv, Color colour) {
    Corner a{{place.x, place.y}, {uv.x, uv.y}, colour}, b{{place.x, place.Top()}, {uv.x, uv.Top()}, colour};
    Corner c{{place.Right(), place.Top()}, {uv.Right(), uv.Top()}, colour};
    Corner d{{place.Right(), place.y}, {uv.Right(), uv.y}, colour};
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void Graphic::OnEnabled() {
    RectTransform::Of(Object());
    Changed();
}

void Graphic::SetColour(const Color& value) {
    if (colour == value) return;
    colour = value;
    Changed();
}

void Graphic::Mute(bool to, Color by) {
    if (!mutes || (muted == to && (!to || mute == by))) return;
    muted = to, mute = by;
    Changed();
}

Vector2 Graphic::Size() const { return RectTransform::Of(Object()).Size(); }

const UiShape& Graphic::Shape(float pixelsPerUnit) {
    Rect rect = RectTransform::Of(Object()).GetRect();
    unsigned letters = UiAtlas::Shared().Generation();
    if (!built || builtFor != rect || builtAt != pixelsPerUnit || builtFrom != letters) {
        shape.corners.clear();
        built = true;  // also when it fails: it is told once, not in every frame
        builtFor = rect, builtAt = pixelsPerUnit, builtFrom = letters;
        if (Tint().a > 0) Build(shape, rect, pixelsPerUnit);
    }
    return shape;
}

}  // namespace Engine
