#include "engine/ui/RectTransform.h"

#include <algorithm>
#include <sstream>

#include "engine/core/Errors.h"
#include "engine/scene/Template.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace Engine {

FIELDS(RectTransform, (anchorMin, Set<&RectTransform::SetAnchorMin>()),
       (anchorMax, Set<&RectTransform::SetAnchorMax>()), (pivot, Set<&RectTransform::SetPivot>()),
       (position, Set<&RectTransform::SetAnchoredPosition>()), (sizeDelta, Set<&RectTransform::SetSizeDelta>()))

namespace {

struct AnchorWord {
    std::string_view word;
    Vector2 min, max;
    // Which numbers mean what: of a point width, height, x, y; of a strip thickness, distance and the two ends.
    enum Kind { Point, Fill, Horizontal, Vertical } kind = Point;
};
const AnchorWord words[] = {
    {"centre", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"topleft", {0, 1}, {0, 1}},
    {"topright", {1, 1}, {1, 1}},
    {"bottomleft", {0, 0}, {0, 0}},
    {"bottomright", {1, 0}, {1, 0}},
    {"fill", {0, 0}, {1, 1}, AnchorWord::Fill},
    {"top-strip", {0, 1}, {1, 1}, AnchorWord::Horizontal},
    {"bottom-strip", {0, 0}, {1, 0}, AnchorWord::Horizontal},
    {"left-strip", {0, 0}, {0, 1}, AnchorWord::Vertical},
    {"right-strip", {1, 0}, {1, 1}, AnchorWord::Vertical},
};

const ObjectAttribute attributes[] = {
    {"rect", [](SceneObject& object, std::string_view text) { RectTransform::Of(object).SetRect(text); }},
    {"pivot",
     [](SceneObject& object, std::string_view text) {
         Vector2 wanted{0};
         FromText(*TypePointer<Vector2>, &wanted, text);
         auto& rect = RectTransform::Of(object);
         Vector2 low = rect.OffsetMin(), high = rect.OffsetMax();
         rect.SetPivot(wanted);
         rect.SetOffsetMin(low);
         rect.SetOffsetMax(high);
     }},
};

}  // namespace

RectTransform& RectTransform::Of(SceneObject& object) {
    auto* found = object.Find<RectTransform>();
    return found ? *found : object.Add<RectTransform>();
}

RectTransform* RectTransform::Above(const SceneObject& object) {
    return object.Parent() ? object.Parent()->FindInParents<RectTransform>() : nullptr;
}

void RectTransform::SetRect(std::string_view text) {
    std::istringstream stream{std::string(text)};
    std::string word;
    stream >> word;
    float n[4] = {};
    int count = 0;
    while (count < 4 && stream >> n[count]) ++count;
    stream.clear();
    std::string rest;
    auto known = std::find_if(std::begin(words), std::end(words), [&](auto& entry) { return entry.word == word; });
    if (known == std::end(words) || stream >> rest)
        throw FormatError("\"" + std::string(text) + "\" is no rectangle: an anchor word and up to four numbers");
    anchorMin = known->min, anchorMax = known->max;
    pivot = (anchorMin + anchorMax) / 2.f;
    Vector2 low{0}, high{0};
    Vector2 inwards{pivot.x == 1 ? -1 : 1, pivot.y == 1 ? -1 : 1};
    switch (known->kind) {
        case AnchorWord::Point:
            sizeDelta = {n[0], n[1]};
            position = Vector2(n[2], n[3]) * inwards;
            return LayoutChanged();
        case AnchorWord::Fill: low = {n[0], n[3]}, high = {-n[2], -n[1]}; break;
        case AnchorWord::Horizontal:
            low = {n[2], inwards.y > 0 ? n[1] : -n[1] - n[0]}, high = {-n[3], low.y + n[0]};
            break;
        case AnchorWord::Vertical:
            low = {inwards.x > 0 ? n[1] : -n[1] - n[0], n[3]}, high = {low.x + n[0], -n[2]};
            break;
    }
    sizeDelta = high - low;
    position = low + sizeDelta * pivot;
    LayoutChanged();
}

// ---------------------------------------------------------------------------------------------------- as it is set

void RectTransform::Follow() const {
    Vector2 now = Vector2(Object().LocalPosition());
    position += now - placed;
    placed = now;
}

Vector2 RectTransform::AnchoredPosition() const {
    Settle();
    Follow();
    return position;
}
Vector2 RectTransform::OffsetMin() const { return Follow(), position - sizeDelta * pivot; }
Vector2 RectTransform::OffsetMax() const { return Follow(), position + sizeDelta * (Vector2(1) - pivot); }

void RectTransform::SetAnchorMin(const Vector2& value) { Follow(), anchorMin = value, LayoutChanged(); }
void RectTransform::SetAnchorMax(const Vector2& value) { Follow(), anchorMax = value, LayoutChanged(); }
void RectTransform::SetPivot(const Vector2& value) { Follow(), pivot = value, LayoutChanged(); }
void RectTransform::SetSizeDelta(const Vector2& value) {
    if (sizeDelta != value) Follow(), sizeDelta = value, LayoutChanged();
}

// A move alone changes no size: what is laid out just goes along.
void RectTransform::SetAnchoredPosition(const Vector2& value) {
    Follow();
    Vector2 by = value - position;
    if (by == Vector2(0)) return;
    position = value;
    MoveTo(placed + by);
}

void RectTransform::SetOffsetMin(const Vector2& value) {
    Vector2 high = OffsetMax();
    sizeDelta = high - value;
    position = value + sizeDelta * pivot;
    LayoutChanged();
}
void RectTransform::SetOffsetMax(const Vector2& value) {
    Vector2 low = OffsetMin();
    sizeDelta = value - low;
    position = low + sizeDelta * pivot;
    LayoutChanged();
}

void RectTransform::SetSize(Vector2 value) {
    Settle();
    SetSizeDelta(value - (anchorMax - anchorMin) * parentSize);
}

void RectTransform::SetZoom(float value) {
    if (zoom == value) return;
    zoom = value;
    Graphic::PictureChanged();
}

// ------------------------------------------------------------------------------------------------------- as it lies

Vector2 RectTransform::Size() const { return Settle(), size; }
Rect RectTransform::GetRect() const {
    Settle();
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

Rect RectTransform::ScreenRect() const {
    return Spanned(GetRect(), [this](Vector2 corner) { return Vector2(Object().ToWorld(Vector3(corner, 0))); });
}

// ----------------------------------------------------------------------------------------------------------- layout

Vector2 RectTransform::Reference() const {
    return parentSize * (anchorMin + (anchorMax - anchorMin) * pivot - parentPivot);
}

void RectTransform::MoveTo(Vector2 local) {
    placed = local;
    Vector3 now = Object().LocalPosition();
    if (Vector2(now) != local) Object().SetLocalPosition({local, now.z});
}

// What stands above is settled first; a change anywhere lays out the whole tree of this object once.
void RectTransform::Settle() const {
    if (settled == LayoutChanges()) return;  // then all above it is settled too
    auto* self = const_cast<RectTransform*>(this);
    RectTransform* parent = isRoot ? nullptr : Above(Object());
    if (parent) parent->Settle();
    if (settled == LayoutChanges()) return;
    if (isRoot)
        self->LayOutAsRoot(size);
    else
        self->LayOut(parent);
}

void RectTransform::LayOutAsRoot(Vector2 wanted) {
    isRoot = true;
    size = wanted;
    settled = LayoutChanges();
    LayOutBelow(Object());
}

void RectTransform::LayOut(RectTransform* parent) {
    Follow();
    if (parent) parentSize = parent->size, parentPivot = parent->pivot;
    size = DeclaredSize(parentSize);
    if (auto* content = Find<ContentSize>()) size = content->Fit(size);
    settled = LayoutChanges();
    MoveTo(Reference() + position);
    LayOutBelow(Object());
}

void RectTransform::Place(Vector2 corner, Vector2 wanted) {
    if (RectTransform* parent = Above(Object())) parentSize = parent->size, parentPivot = parent->pivot;
    size = wanted;
    settled = LayoutChanges();
    Vector2 local = corner + size * pivot - parentSize * parentPivot;
    position = local - Reference();
    MoveTo(local);
    LayOutBelow(Object());
}

void RectTransform::LayOutBelow(SceneObject& object) {
    if (auto* group = object.Find<LayoutGroup>(); group && &object == &Object()) group->Arrange(size);
    for (SceneObject* child : object.Children()) {
        if (!child->IsActiveSelf()) continue;  // laid out when somebody asks, or when it is shown
        auto* rect = child->Find<RectTransform>();
        if (!rect)
            LayOutBelow(*child);
        else if (rect->settled != LayoutChanges())
            rect->LayOut(this);
    }
}

}  // namespace Engine
