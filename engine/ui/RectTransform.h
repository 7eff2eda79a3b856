#pragma once

#include <glm/common.hpp>

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"

namespace Engine {

class LayoutGroup;

// What the corners of a rectangle span, each where `place` brings it.
template <class Place>
Rect Spanned(const Rect& rect, Place place) {
    Vector2 low(1e9f), high(-1e9f);
    for (Vector2 corner :
         {Vector2(rect.x, rect.y), {rect.Right(), rect.y}, {rect.x, rect.Top()}, {rect.Right(), rect.Top()}}) {
        Vector2 point = place(corner);
        low = glm::min(low, point), high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The rectangle of a UI object, in canvas units, y up. The object's world position is that of its pivot in screen
// pixels; moving the object moves the rectangle. An object without one is looked through: what stands below it is laid
// out in the next rectangle above.
//
// Documents give it with the attribute rect: an anchor word, then numbers; those at the end may be left out (0).
//   centre, top, bottom, left, right, topleft, topright, bottomleft, bottomright
//                                    width height x y    x, y: away from that edge, inwards; from the centre right and
//                                    up
//   fill                             left top right bottom    distances to the parent's edges
//   top-strip, bottom-strip          height distance left right    the whole width, less left and right
//   left-strip, right-strip          width distance top bottom     the whole height, less top and bottom
// The pivot is at the anchored edge or corner. pivot="0.5 0.5" moves it and leaves the rectangle where it is.
//
// Reading a size or position settles the layout that it depends on, also right after children were added.
class RectTransform final : public Component {
public:
    static RectTransform& Of(SceneObject& object);           // its own; made when it has none, filling the parent
    static RectTransform* Above(const SceneObject& object);  // the nearest one above it
    void SetRect(std::string_view text);                     // as in documents; throws FormatError

    // ------------------------------------------------------------------------------------------------- as it is set
    Vector2 Pivot() const { return pivot; }          // a fraction of the own rectangle
    Vector2 AnchoredPosition() const;                // of the pivot, from the anchors
    Vector2 SizeDelta() const { return sizeDelta; }  // beyond the anchors; the size, where they meet in one point
    Vector2 OffsetMin() const;                       // lower left corner, from the lower anchor
    Vector2 OffsetMax() const;                       // upper right corner, from the upper anchor
    void SetAnchorMin(const Vector2& value);         // fractions of the parent's rectangle
    void SetAnchorMax(const Vector2& value);
    void SetPivot(const Vector2& value);
    void SetAnchoredPosition(const Vector2& value);
    void SetSizeDelta(const Vector2& value);
    void SetOffsetMin(const Vector2& value);  // leaves the upper right corner where it is
    void SetOffsetMax(const Vector2& value);
    void SetSize(Vector2 value);  // whatever the anchors are

    // ------------------------------------------------------------------------------------------------ as it lies
    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Rect GetRect() const;     // in its own space, where the pivot is 0, 0
    Rect ScreenRect() const;  // what it covers on the screen, in pixels
    void ForceLayout() const { Settle(); }

    // Drawn and touched larger or smaller about its centre, with all that stands below. No layout depends on it.
    float Zoom() const { return zoom; }
    void SetZoom(float value);

    // ------------------------------------------------------------------------------------- for canvases and groups
    // Lower left corner in the parent's rectangle. Holds until the next layout.
    void Place(Vector2 corner, Vector2 size);
    Vector2 DeclaredSize(Vector2 parent) const { return (anchorMax - anchorMin) * parent + sizeDelta; }
    void LayOutAsRoot(Vector2 size);  // of a canvas
    static void LayoutChanged() { ++changes; }
    static unsigned LayoutChanges() { return changes + SceneObject::TreeChanges(); }

    void OnEnabled() override { LayoutChanged(); }
    TYPE_OF(RectTransform, Component)

private:
    void Settle() const;
    void LayOut(RectTransform* parent);
    void LayOutBelow(SceneObject& object);
    void MoveTo(Vector2 local);
    void Follow() const;  // takes over where code moved the object
    Vector2 Reference() const;

    static inline unsigned changes = 1;
    Vector2 anchorMin{0}, anchorMax{1}, pivot{0.5f}, sizeDelta{0};
    mutable Vector2 position{0}, placed{0};
    Vector2 size{0}, parentSize{0}, parentPivot{0.5f};
    float zoom = 1;
    bool isRoot = false;
    unsigned settled = 0;
};

}  // namespace Engine
