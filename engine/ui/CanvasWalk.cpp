#include "engine/ui/CanvasWalk.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

namespace {

Rect Common(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.Right(), b.Right()) - x, 0.f), std::max(std::min(a.Top(), b.Top()) - y, 0.f)};
}

UiShape::Corner Between(const UiShape::Corner& a, const UiShape::Corner& b, float t) {
    return {a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t, Lerp(a.colour, b.colour, t)};
}

}  // namespace

CanvasWalk::CanvasWalk(Canvas& canvas) : canvas(canvas), pixelsPerUnit(canvas.PixelsPerUnit()) {
    if (canvas.kind == CanvasKind::World) toPlane = Inverse(canvas.Object().ToWorld());
}

void CanvasWalk::Run() {
    canvas.corners.clear();
    canvas.runs.clear();
    canvas.areas.clear();
    canvas.seen.clear();
    Visit(canvas.Object(), {});
}

Vector2 CanvasWalk::ToPlane(const SceneObject& object, Vector2 point) const {
    Vector3 world = object.ToWorld(Vector3(point, 0));
    return canvas.kind == CanvasKind::World ? Vector2(TransformPoint(toPlane, world)) : Vector2(world);
}

Rect CanvasWalk::Bounds(const SceneObject& object, Rect rect, const State& state) const {
    return Spanned(rect, [&](Vector2 corner) { return state.Place(ToPlane(object, corner)); });
}

void CanvasWalk::Visit(SceneObject& object, State state) {
    if (!object.IsActive() || object.IsDoomed()) return;
    const size_t index = canvas.seen.size();
    canvas.seen.push_back({&object, object.Moves(), canvas.corners.size()});
    auto* rect = object.Find<RectTransform>();
    if (rect && rect->Zoom() != 1) {
        Vector2 centre = state.Place(ToPlane(object, rect->GetRect().Centre()));
        state.zoom *= rect->Zoom();
        state.shift = centre + (state.shift - centre) * rect->Zoom();
    }
    bool catches = false, masks = false;
    const Image* image = nullptr;
    // Also for what was there before the group.
    if (auto* group = object.Find<CanvasGroup>(); group && group->IsRunning()) {
        state.alpha *= group->alpha;
        state.touches = state.touches && group->blocksTouches;
    }
    const auto& components = object.Components();
    for (size_t i = 0; i < components.size(); ++i) {  // a graphic without a rectangle gets one when it is drawn
        Component* component = components[i];
        if (!component->IsRunning()) continue;
        if (auto* graphic = As<Graphic>(component)) {
            catches = catches || graphic->touch;
            if (!image) image = As<Image>(component);
            if (state.alpha > 0) Draw(*graphic, state);
        }
        masks = masks || As<Mask>(component);
        catches = catches || CatchesPointers(*component);
    }
    if (catches && rect && state.touches) AddArea(object, state);
    if (masks && rect)
        state.clip = Common(state.clip, Bounds(object, image ? image->FilledPart() : rect->GetRect(), state));
    for (SceneObject* child : object.Children()) Visit(*child, state);
    canvas.seen[index].end = canvas.corners.size();
}

void CanvasWalk::AddArea(SceneObject& object, const State& state) {
    Rect rect = RectTransform::Of(object).GetRect();
    auto at = [&](float x, float y) { return state.Place(ToPlane(object, {x, y})); };
    canvas.areas.push_back(
        {&object,
         {at(rect.x, rect.y), at(rect.x, rect.Top()), at(rect.Right(), rect.Top()), at(rect.Right(), rect.y)},
         state.clip});
}

void CanvasWalk::Draw(Graphic& graphic, const State& state) {
    const UiShape& shape = graphic.Shape(pixelsPerUnit);
    if (shape.corners.empty()) return;
    const SceneObject& object = graphic.Object();
    // The way from the shape to the screen, as three points: exact for turned and scaled objects too.
    auto place = [&](Vector2 point) { return state.Place(ToPlane(object, shape.origin + point)); };
    Vector2 origin = place({0, 0}), x = place({1, 0}) - origin, y = place({0, 1}) - origin;
    bool straight = x.y == 0 && y.x == 0 && std::abs(x.x - pixelsPerUnit) < 1e-3f;
    const UiShape::Sharp sharp = straight ? shape.sharp : UiShape::Sharp::Not;
    if (sharp == UiShape::Sharp::Whole) origin = glm::round(origin);

    if (canvas.runs.empty() || canvas.runs.back().texture != shape.texture)
        canvas.runs.push_back({shape.texture, canvas.corners.size(), 0});
    for (size_t i = 0; i + 2 < shape.corners.size(); i += 3) {
        std::array<UiShape::Corner, 3> triangle;
        for (size_t k = 0; k < 3; ++k) {
            triangle[k] = shape.corners[i + k];
            Vector2 at = triangle[k].position;
            triangle[k].position = origin + x * at.x + y * at.y;
            if (sharp == UiShape::Sharp::Corners) triangle[k].position = glm::round(triangle[k].position);
            triangle[k].colour.a *= state.alpha;
        }
        Append(triangle.data(), state.clip);
    }
    canvas.runs.back().count = canvas.corners.size() - canvas.runs.back().first;
    if (canvas.runs.back().count == 0) canvas.runs.pop_back();
}

// Cuts the triangle at the four edges of the clip rectangle, one after the other.
void CanvasWalk::Append(const UiShape::Corner* triangle, const Rect& clip) {
    // Pixels. What lies along an edge may be rounded to its other side: cut there, it would leave a triangle without
    // area, and for that the software renderer leaves out the whole picture.
    constexpr float OnEdge = 0.01f;
    auto& out = canvas.corners;
    int inside = 0;
    for (int i = 0; i < 3; ++i) {
        Vector2 p = triangle[i].position;
        inside += p.x >= clip.x && p.x <= clip.Right() && p.y >= clip.y && p.y <= clip.Top();
    }
    if (inside == 3) return void(out.insert(out.end(), triangle, triangle + 3));
    std::array<UiShape::Corner, 8> now, next;  // each cut adds one corner at most
    std::copy(triangle, triangle + 3, now.begin());
    size_t count = 3;
    for (int edge = 0; edge < 4 && count > 0; ++edge) {
        const int axis = edge / 2;
        const float sign = edge % 2 ? -1.f : 1.f;
        const float at = edge == 0 ? clip.x : edge == 1 ? clip.Right() : edge == 2 ? clip.y : clip.Top();
        auto depth = [&](const UiShape::Corner& corner) {
            const float far = (corner.position[axis] - at) * sign;
            return std::abs(far) < OnEdge ? 0 : far;
        };
        size_t kept = 0;
        for (size_t i = 0; i < count; ++i) {
            const auto &a = now[i], &b = now[(i + 1) % count];
            float from = depth(a), to = depth(b);
            if (from >= 0) next[kept++] = a;
            if ((from < 0) != (to < 0)) next[kept++] = Between(a, b, from / (from - to));
        }
        now = next;
        count = kept;
    }
    for (size_t i = 2; i < count; ++i) out.insert(out.end(), {now[0], now[i - 1], now[i]});
}

}  // namespace Engine
