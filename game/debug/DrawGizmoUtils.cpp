#include "game/debug/DrawGizmoUtils.h"

#include "engine/draw/LineRenderer.h"

namespace Game::DrawGizmoUtils {

Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Quaternion rotation) {
    return rotation * (point - pivot) + pivot;
}
Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 degrees) {
    return RotatePointAroundPivot(point, pivot, Euler(degrees));
}

static void Draw(SceneObject& parent, const List<Vector3>& points, bool closed, Color colour) {
    constexpr float Width = 0.02f;  // metres
    auto& line = SceneObject::Make("Guide", &parent).Add<LineRenderer>();
    line.material = Material::Load("Effects/Line");
    line.closed = closed;
    line.startWidth = line.endWidth = Width;
    line.startColor = line.endColor = colour;
    line.SetPoints(points);
}

List<Vector3> RectCorners(Vector3 position, Vector2 size, Vector2 offset, Quaternion rotation) {
    Vector2 low = offset - size / 2.f, high = offset + size / 2.f;
    List<Vector3> corners = {{low.x, low.y, 0}, {low.x, high.y, 0}, {high.x, high.y, 0}, {high.x, low.y, 0}};
    for (Vector3& corner : corners) corner = rotation * corner + position;
    return corners;
}

void DrawRect(SceneObject& parent, Vector3 position, Vector2 size, Vector2 offset, Quaternion rotation) {
    Draw(parent, RectCorners(position, size, offset, rotation), true, {1, 1, 1});
}

void DrawBox(SceneObject& parent, const Bounds& bounds, Vector3 position, Quaternion rotation, Color colour) {
    Vector3 low = bounds.min, high = bounds.max;
    auto corner = [&](float x, float y, float z) { return rotation * Vector3(x, y, z) + position; };
    auto face = [&](float z) {
        return List<Vector3>{corner(low.x, low.y, z), corner(low.x, high.y, z), corner(high.x, high.y, z),
                             corner(high.x, low.y, z)};
    };
    List<Vector3> near = face(low.z), far = face(high.z);
    Draw(parent, near, true, colour);
    Draw(parent, far, true, colour);
    for (int i = 0; i < near.Count(); ++i) Draw(parent, {near[i], far[i]}, false, colour);
}
void DrawBox(SceneObject& parent, const Bounds& bounds, Vector3 position, Vector3 degrees, Color colour) {
    DrawBox(parent, bounds, position, Euler(degrees), colour);
}

}  // namespace Game::DrawGizmoUtils
