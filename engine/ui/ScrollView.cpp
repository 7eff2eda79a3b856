#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerRouter.h"

namespace Engine {

ENUM_VALUES(ScrollMovement, Unrestricted, Elastic, Clamped)
FIELDS(ScrollView, horizontal, vertical, movement, inertia, viewport, content, bar, changed)

namespace {
constexpr float Slowing = 0.135f;   // what is left of the speed after a second
constexpr float SpringTime = 0.1f;  // seconds in which two thirds of an overshoot are gone
constexpr float WheelStep = 50;     // units a notch
constexpr float Softness = 0.55f;   // of a pull over the end: what is left of it there, and less further on
constexpr float Slowest = 1;        // units a second that nobody sees
constexpr float Flying = 100;       // units a second; slower, and a finger still meets what it is meant for

// The further over the end, the harder it goes: it never leaves more than the window's size.
float Rubber(float over, float view) {
    return view <= 0 ? 0 : (1 - 1 / (std::abs(over) * Softness / view + 1)) * view * Sign(over);
}
// How far it was pulled to be so far over.
float Pulled(float over, float view) {
    return std::abs(over) < view ? over / Softness / (1 - std::abs(over) / view) : over;
}
}  // namespace

RectTransform& ScrollView::Viewport() const { return viewport ? *viewport : RectTransform::Of(Object()); }

RectTransform* ScrollView::Content() const {
    if (content) return content.Get();
    SceneObject& view = Viewport().Object();
    return view.ChildCount() ? &RectTransform::Of(view.Child(0)) : nullptr;
}

Rect ScrollView::ContentIn() const {
    RectTransform* rect = Content();
    if (!rect) return {};
    Vector2 size = rect->Size(), view = Viewport().Size();
    Vector2 low = Vector2(rect->Object().LocalPosition()) + view * Viewport().Pivot() - size * rect->Pivot();
    return {low.x, low.y, size.x, size.y};
}

// Content that is smaller than the window stays at its upper left.
Vector2 ScrollView::Over() const {
    Rect inside = ContentIn();
    Vector2 view = Viewport().Size(), over{0};
    if (inside.width <= view.x || inside.x > 0)
        over.x = inside.x;
    else if (inside.Right() < view.x)
        over.x = inside.Right() - view.x;
    if (inside.height <= view.y || inside.Top() < view.y)
        over.y = inside.Top() - view.y;
    else if (inside.y > 0)
        over.y = inside.y;
    return over * Switches();
}

void ScrollView::Shift(Vector2 by) {
    if (RectTransform* rect = Content()) rect->SetAnchoredPosition(rect->AnchoredPosition() + by * Switches());
}

Vector2 ScrollView::NormalizedPosition() const {
    Rect inside = ContentIn();
    Vector2 hidden = Vector2(inside.width, inside.height) - Viewport().Size();
    return {hidden.x > 0 ? -inside.x / hidden.x : 0, hidden.y > 0 ? -inside.y / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    Rect inside = ContentIn();
    Vector2 hidden = glm::max(Vector2(inside.width, inside.height) - Viewport().Size(), Vector2(0));
    StopMovement();
    Shift(-position * hidden - Vector2(inside.x, inside.y));
    if (movement != ScrollMovement::Unrestricted) Shift(-Over());  // what is small goes to its own place
}

void ScrollView::Reveal(const RectTransform& item, float margin) {
    Vector2 size = item.Size() + 2 * margin, view = Viewport().Size();
    Vector3 corner = item.Object().ToWorld(Vector3(-item.Size() * item.Pivot(), 0));
    Vector2 low = Vector2(Viewport().Object().ToLocal(corner)) + view * Viewport().Pivot() - margin;
    StopMovement();
    Vector2 by = -glm::min(low, Vector2(0));
    Shift(by - glm::max(low + by + size - view, Vector2(0)));
}

void ScrollView::Centre(const RectTransform& item) {
    Vector3 middle = item.Object().ToWorld(Vector3(item.Size() * (0.5f - item.Pivot()), 0));
    StopMovement();
    Shift(Viewport().Size() * (0.5f - Viewport().Pivot()) - Vector2(Viewport().Object().ToLocal(middle)));
    Shift(-Over());
}

// A finger that catches a flying list means none of its rows, nor of one that springs back from its end.
void ScrollView::OnPotentialDrag(const PointerEvent& event) {
    const float back = movement == ScrollMovement::Elastic ? Length(Over()) / SpringTime : 0;
    if (std::max(Length(speed), back) > Flying) PointerRouter::TakePress(event.pointer);
    StopMovement();
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (event.button != PointerButton::Left || !Content()) return;
    dragged = true;
    isBarDragged = IsOnBar(event);
    finger = event.pointer;
    pull = Vector2(0);
    startedAt = Content()->AnchoredPosition();
    if (movement != ScrollMovement::Elastic || isBarDragged) return;
    const Vector2 over = Over(), view = Viewport().Size();  // it may still spring back, or be held by the other thumb
    startedAt += Vector2(Pulled(over.x, view.x), Pulled(over.y, view.y)) - over;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragged || event.pointer != finger || !Content()) return;
    Vector3 scale = Viewport().Object().Scale();
    Vector2 view = Viewport().Size(), way = event.delta / Vector2(std::max(scale.x, 1e-4f), std::max(scale.y, 1e-4f));
    pull += isBarDragged ? -way * ContentIn().height / std::max(view.y, 1.f) : way;
    Vector2 before = Content()->AnchoredPosition();
    Shift(startedAt + pull - before);
    Vector2 over = Over();
    if (movement == ScrollMovement::Clamped || isBarDragged)
        Shift(-over);
    else if (movement == ScrollMovement::Elastic)
        Shift(Vector2(Rubber(over.x, view.x), Rubber(over.y, view.y)) - over);
}

// Across the list a finger slips on its row, or slides a switch: a drag begins after the width of one.
Vector2 ScrollView::DragWeight() const { return glm::max(Switches(), Vector2(1 / 6.f)); }

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.pointer != finger) return;
    isFlicked = dragged;
    dragged = false;
}

void ScrollView::OnScroll(const PointerEvent& event) {
    StopMovement();
    Shift(vertical ? -event.scroll * WheelStep : Vector2(event.scroll.y - event.scroll.x, 0) * WheelStep);
    if (movement != ScrollMovement::Unrestricted) Shift(-Over());
}

void ScrollView::OnStart() {
    last = NormalizedPosition();
    ShowBar();
}

void ScrollView::OnDisabled() {
    dragged = false;
    StopMovement();
}

void ScrollView::OnLateFrame() {
    RectTransform* rect = Content();
    if (!rect) return;
    const float time = Time::RealDelta();
    // On a slow device a quick wipe is over before the next picture. A finger slips as it is lifted: its last moment
    // doesn't count, nor does a short way after a rest.
    constexpr float Slip = 1 / 60.f;  // seconds
    const float told = isFlicked ? time - Slip : time;
    if ((dragged || isFlicked) && !isBarDragged && inertia && told > 0) {
        const Vector2 followed = Lerp(speed, (rect->AnchoredPosition() - last) / time, std::min(told * 10, 1.f));
        if (dragged || Length(followed) > std::max(Length(speed), Flying)) speed = followed;
    }
    isFlicked = false;
    Vector2 over = movement == ScrollMovement::Unrestricted ? Vector2(0) : Over();
    if (!dragged && over != Vector2(0)) {
        bool ends = movement == ScrollMovement::Clamped || Length(over) < 0.1f;
        Shift(ends ? -over : -over * (1 - std::exp(-time / SpringTime)));
        speed = Vector2(over.x != 0 ? 0 : speed.x, over.y != 0 ? 0 : speed.y);
    }
    if (!dragged && speed != Vector2(0)) {
        speed *= std::pow(Slowing, time);
        if (Length(speed) < Slowest) speed = Vector2(0);
        Shift(speed * time);
    }
    Vector2 now = rect->AnchoredPosition(), size = rect->Size() + Viewport().Size();
    if (now == last && size == lastSize) return;
    bool moved = now != last;
    last = now, lastSize = size;
    ShowBar();
    Vector2 position = NormalizedPosition();
    if (moved) changed(*this, Borrow(position));
}

// It stands beside the window, and only the mouse hits what is so thin: a finger there means the list.
bool ScrollView::IsOnBar(const PointerEvent& event) const {
    return bar && Input::IsMouseHeld(PointerButton::Left) && event.pressPosition.x > Viewport().ScreenRect().Right();
}

void ScrollView::ShowBar() {
    if (!bar) return;
    Rect inside = ContentIn();
    float view = Viewport().Height(), whole = std::max(inside.height, view);
    if (SceneObject* track = bar->Object().Parent()) track->SetActive(whole > view + 0.5f);
    if (whole <= 0) return;
    bar->SetAnchorMin({0, Clamp01(-inside.y / whole)});
    bar->SetAnchorMax({1, Clamp01((view - inside.y) / whole)});
}

}  // namespace Engine
