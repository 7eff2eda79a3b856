#include "tools/roads/Shapes.h"

#include <cmath>

namespace Tools {

using namespace Engine;

Paint Rgb(uint32_t hex, float glow, float lamp) {
    return {{(hex >> 16 & 255) / 255.f, (hex >> 8 & 255) / 255.f, (hex & 255) / 255.f}, glow, lamp};
}

Paint Shaded(Paint paint, float factor) {
    paint.color *= factor;
    return paint;
}

void AddFace(Mesh& mesh, const std::vector<Vector3>& corners, Paint paint) {
    Vector3 normal = Normalized(Cross(corners[1] - corners[0], corners[2] - corners[0]));
    auto first = static_cast<uint32_t>(mesh.positions.size());
    for (auto& corner : corners) mesh.AddVertex(corner, normal, {paint.glow, paint.lamp}, Vector4(paint.color, 0));
    for (uint32_t i = 2; i < corners.size(); ++i) mesh.AddTriangle(first, first + i - 1, first + i);
}

void AddBox(Mesh& mesh, const Placement& place, Vector3 low, Vector3 high, Paint paint, int faces) {
    auto at = [&](int corner) {
        return place.Point(corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z);
    };
    static constexpr int corners[6][4] = {{4, 6, 2, 0}, {1, 3, 7, 5}, {4, 0, 1, 5},
                                          {2, 6, 7, 3}, {0, 2, 3, 1}, {5, 7, 6, 4}};
    for (int face = 0; face < 6; ++face)
        if (faces & 1 << face) {
            auto& c = corners[face];
            AddFace(mesh, {at(c[0]), at(c[1]), at(c[2]), at(c[3])}, paint);
        }
}

void AddPipe(Mesh& mesh, const std::vector<Vector3>& path, float first, float last, int sides, Paint paint) {
    auto start = static_cast<uint32_t>(mesh.positions.size());
    for (size_t i = 0; i < path.size(); ++i) {
        Vector3 along = Normalized(path[std::min(i + 1, path.size() - 1)] - path[i ? i - 1 : 0]);
        Vector3 side = Normalized(Cross(std::abs(along.y) > 0.9f ? Forward : Up, along)), other = Cross(along, side);
        float radius = first + (last - first) * i / (path.size() - 1);
        for (int k = 0; k < sides; ++k) {
            float angle = 2 * Pi * k / sides;
            Vector3 out = side * std::cos(angle) + other * std::sin(angle);
            mesh.AddVertex(path[i] + out * radius, out, {paint.glow, paint.lamp}, Vector4(paint.color, 0));
        }
    }
    for (uint32_t i = 0; i + 1 < path.size(); ++i)
        for (uint32_t k = 0; k < static_cast<uint32_t>(sides); ++k) {
            uint32_t a = start + i * sides + k, b = start + i * sides + (k + 1) % sides;
            mesh.AddTriangle(a, b, b + sides), mesh.AddTriangle(a, b + sides, a + sides);
        }
}

void AddProfile(Mesh& mesh, const Placement& place, const std::vector<Vector2>& outline, float half, Paint paint) {
    std::vector<Vector3> left, right;
    for (auto& point : outline) {
        left.push_back(place.Point(-half, point.y, point.x));
        right.insert(right.begin(), place.Point(half, point.y, point.x));
    }
    AddFace(mesh, left, paint), AddFace(mesh, right, paint);
    for (size_t i = 0; i < outline.size(); ++i) {
        size_t next = (i + 1) % outline.size(), count = outline.size();
        AddFace(mesh, {left[next], left[i], right[count - 1 - i], right[count - 1 - next]}, paint);
    }
}

}  // namespace Tools
