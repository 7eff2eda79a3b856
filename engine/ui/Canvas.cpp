#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/draw/Window.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAtlas.h"

namespace Engine {

ENUM_VALUES(CanvasKind, Screen, Top, World)
FIELDS(Canvas, kind, order)
FIELDS(CanvasGroup, (alpha, Set<&CanvasGroup::SetAlpha>()), (interactable, Set<&CanvasGroup::SetInteractable>()),
       (blocksTouches, Set<&CanvasGroup::SetBlocksTouches>()))
FIELDS(Mask)

namespace {

std::vector<Ref<Canvas>> canvases;
constexpr float WorldPixels = 2;  // of letters on a world canvas, a unit
constexpr float Lowest = 450;     // units that the hub and its dialogs need: a wider window is scaled by its height

bool IsInside(Vector2 point, const Vector2 (&corners)[4]) {
    int left = 0, right = 0;
    for (int i = 0; i < 4; ++i) {
        Vector2 a = corners[i], b = corners[(i + 1) % 4], to = point - a, edge = b - a;
        float side = edge.x * to.y - edge.y * to.x;
        left += side >= 0;
        right += side <= 0;
    }
    return left == 4 || right == 4;
}

}  // namespace

void Canvas::OnCreated() { RectTransform::Of(Object()); }

void Canvas::OnEnabled() {
    canvases.push_back(*this);
    FitScreen();
    Graphic::PictureChanged();
}
void Canvas::OnDisabled() { std::erase(canvases, Ref<Canvas>(*this)); }

std::vector<Canvas*> Canvas::InOrder() {
    std::vector<Canvas*> list;
    for (auto& canvas : canvases)
        if (canvas) list.push_back(canvas.Get());
    auto rank = [](Canvas* canvas) {
        return std::pair(canvas->kind == CanvasKind::World ? -1 : canvas->kind == CanvasKind::Top, canvas->order);
    };
    std::stable_sort(list.begin(), list.end(), [&](Canvas* a, Canvas* b) { return rank(a) < rank(b); });
    return list;
}

Vector2 Canvas::ScreenSize() { return {Window::Width(), Window::Height()}; }
float Canvas::ScreenScale() { return std::min(ScreenSize().x / Width, ScreenSize().y / Lowest); }
Canvas* Canvas::Of(const SceneObject& object) { return object.FindInParents<Canvas>(); }
Vector2 Canvas::Size() const { return RectTransform::Of(Object()).Size(); }
float Canvas::PixelsPerUnit() const { return kind == CanvasKind::World ? WorldPixels : ScreenScale(); }

// The world position of UI objects is in screen pixels: the canvas stands in the middle of the screen, scaled.
void Canvas::FitScreen() {
    auto& rect = RectTransform::Of(Object());
    if (kind == CanvasKind::World) return;
    Vector2 now = ScreenSize();
    if (now == screen) return;
    screen = now;
    float scale = ScreenScale();
    Object().SetLocalPosition(Vector3(screen / 2.f, 0));
    Object().SetLocalScale(Vector3(scale));
    rect.SetPivot(Vector2(0.5f));
    rect.LayOutAsRoot(screen / scale);
}

bool Canvas::IsUpToDate() const {
    return layout == RectTransform::LayoutChanges() && picture == Graphic::PictureChanges() &&
           letters == UiAtlas::Shared().Generation() &&
           std::all_of(seen.begin(), seen.end(), [](const Seen& one) { return one.object->Moves() == one.moves; });
}

void Canvas::Refresh() {
    FitScreen();
    if (IsUpToDate()) return;
    RectTransform::Of(Object()).ForceLayout();
    // Letters that find no more room make the atlas begin anew; then all are placed again, once.
    for (int tries = 0; tries < 2; ++tries) {
        letters = UiAtlas::Shared().Generation();
        layout = RectTransform::LayoutChanges();
        picture = Graphic::PictureChanges();
        CanvasWalk(*this).Run();
        ++version;
        if (letters == UiAtlas::Shared().Generation()) break;
    }
}

std::vector<UiShape> Canvas::LastDrawn(const SceneObject& object) const {
    std::vector<UiShape> shapes;
    auto part = std::ranges::find(seen, &object, &Seen::object);
    if (part == seen.end() || letters != UiAtlas::Shared().Generation()) return shapes;
    for (const Run& run : runs) {
        size_t first = std::max(run.first, part->first), end = std::min(run.first + run.count, part->end);
        if (first >= end) continue;
        UiShape& shape = shapes.emplace_back();
        shape.corners.assign(corners.begin() + static_cast<std::ptrdiff_t>(first),
                             corners.begin() + static_cast<std::ptrdiff_t>(end));
        shape.texture = run.texture;
    }
    return shapes;
}

SceneObject* Canvas::ObjectAt(Vector2 pixel) {
    if (kind == CanvasKind::World) return nullptr;
    Refresh();
    for (auto area = areas.rbegin(); area != areas.rend(); ++area)
        if (area->clip.Contains(pixel) && IsInside(pixel, area->corners)) return area->object;
    return nullptr;
}

SceneObject* Canvas::AnyObjectAt(Vector2 pixel) {
    auto list = InOrder();
    for (auto canvas = list.rbegin(); canvas != list.rend(); ++canvas)
        if (SceneObject* found = (*canvas)->ObjectAt(pixel)) return found;
    return nullptr;
}

bool IsOver(Vector2 pixel, const SceneObject& object) {
    const SceneObject* met = Canvas::AnyObjectAt(pixel);
    while (met && met != &object) met = met->Parent();
    return met;
}

// ------------------------------------------------------------------------------------------------------------ groups

void CanvasGroup::SetAlpha(const float& value) {
    float held = Clamp01(value);
    if (alpha != held) alpha = held, Graphic::PictureChanged();
}
void CanvasGroup::SetInteractable(const bool& value) {
    if (interactable != value) interactable = value, Graphic::PictureChanged();
}
void CanvasGroup::SetBlocksTouches(const bool& value) {
    if (blocksTouches != value) blocksTouches = value, Graphic::PictureChanged();
}

bool CanvasGroup::IsInteractable(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (auto* group = above->Find<CanvasGroup>(); group && group->IsRunning() && !group->interactable) return false;
    return true;
}

}  // namespace Engine
