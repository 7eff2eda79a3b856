#include "tools/roads/Shapes.h"

#include <algorithm>
#include <cmath>

namespace Tools {

using namespace Engine;

namespace {

// Between rings of so many corners, the last ones of the mesh.
void JoinRings(Mesh& mesh, uint32_t start, uint32_t sides) {
    for (uint32_t ring = start; ring + sides < mesh.positions.size(); ring += sides)
        for (uint32_t k = 0; k < sides; ++k) {
            uint32_t a = ring + k, b = ring + (k + 1) % sides;
            mesh.AddTriangle(a, b, b + sides), mesh.AddTriangle(a, b + sides, a + sides);
        }
}

}  // namespace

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
    const size_t end = path.size() - 1;
    const bool isRing = Distance(path.front(), path.back()) < 0.001f;
    Vector3 side;
    for (size_t i = 0; i <= end; ++i) {
        const Vector3 before = path[i ? i - 1 : isRing ? end - 1 : 0], after = path[i < end ? i + 1 : isRing ? 1 : end];
        const Vector3 along = Normalized(after - before);
        // Carried on from corner to corner: chosen anew at each, it would pinch the pipe where the choice changes.
        side = Normalized(i ? side - along * Dot(side, along) : Cross(std::abs(along.y) > 0.9f ? Forward : Up, along));
        const Vector3 other = Cross(along, side);
        float radius = first + (last - first) * i / (path.size() - 1);
        for (int k = 0; k < sides; ++k) {
            float angle = 2 * Pi * k / sides;
            Vector3 out = side * std::cos(angle) + other * std::sin(angle);
            mesh.AddVertex(path[i] + out * radius, out, {paint.glow, paint.lamp}, Vector4(paint.color, 0));
        }
    }
    JoinRings(mesh, start, sides);
}

void AddRod(Mesh& mesh, const std::vector<Vector3>& path, float first, float last, int sides, Paint paint) {
    const size_t start = mesh.positions.size();
    AddPipe(mesh, path, first, last, sides, paint);
    for (size_t i = start; i < mesh.positions.size(); ++i)
        mesh.uvs[i].x = -Distance(mesh.positions[i], path[(i - start) / sides]);
}

Vector3 RingCorner(const Placement& place, const Ring& ring, int corner, int sides) {
    const float angle = 2 * Pi * (corner + 0.5f) / sides;
    return place.Point(std::sin(angle) * ring.half, ring.height, std::cos(angle) * ring.deep + ring.forth);
}

void AddRings(Mesh& mesh, const Placement& place, const std::vector<Ring>& rings, int sides, Paint paint) {
    auto start = static_cast<uint32_t>(mesh.positions.size());
    for (auto& ring : rings)
        for (int k = 0; k < sides; ++k) {
            const Vector3 corner = RingCorner(place, ring, k, sides);
            mesh.AddVertex(corner, Normalized(corner - place.Point(0, ring.height - 0.03f, ring.forth)),
                           {paint.glow, paint.lamp}, Vector4(paint.color, 0));
        }
    JoinRings(mesh, start, sides);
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

void AddShell(Mesh& mesh, const Placement& place, const std::vector<Rib>& ribs, float lean,
              const std::function<Paint(int, int)>& paint, int faces) {
    constexpr int Strips = 6, Flank = 3;
    const int last = static_cast<int>(ribs.size()) - 1;
    auto at = [&](int i, int k) {
        const Rib& rib = ribs[std::clamp(i, 0, last)];
        float angle = Pi / 2 * std::clamp(k, 0, Strips) / Strips, up = std::sqrt(std::sin(angle));
        float side = std::pow(std::max(std::cos(angle), 0.f), 0.4f) * (1 - lean * up);
        return Vector3(k >= Strips ? 0 : rib.half * side, rib.low + (rib.high - rib.low) * up, rib.z);
    };
    auto normal = [&](int i, int k) {
        Vector3 out = Cross(at(i, k + 1) - at(i, k - 1), at(i + 1, k) - at(i - 1, k));
        return Normalized(k >= Strips ? Vector3(0, out.y, out.z) : out);
    };
    for (int side : {1, -1}) {
        for (int i = 0; i < last; ++i)
            for (int k = faces & (side > 0 ? Faces::RightSide : Faces::Left) ? 0 : Flank; k < Strips; ++k) {
                Paint own = paint(k, i);
                auto first = static_cast<uint32_t>(mesh.positions.size());
                for (auto [rib, strip] : {std::pair(i, k), {i, k + 1}, {i + 1, k + 1}, {i + 1, k}}) {
                    Vector3 p = at(rib, strip), n = normal(rib, strip);
                    mesh.AddVertex(place.Point(p.x * side, p.y, p.z), place.Direction(n.x * side, n.y, n.z),
                                   {own.glow, own.lamp}, Vector4(own.color, 0));
                }
                uint32_t second = first + (side > 0 ? 1 : 3), fourth = first + (side > 0 ? 3 : 1);
                mesh.AddTriangle(first, second, first + 2), mesh.AddTriangle(first, first + 2, fourth);
            }
    }
    for (int i = 0; faces & Faces::Bottom && i < last; ++i) {
        const Vector3 rear = at(i, 0), front = at(i + 1, 0);
        auto point = [&](const Vector3& p, float side) { return place.Point(p.x * side, p.y, p.z); };
        AddFace(mesh, {point(rear, -1), point(rear, 1), point(front, 1), point(front, -1)}, paint(0, i));
    }
    for (int end : {0, last}) {
        if (!(faces & (end ? Faces::Front : Faces::Back))) continue;
        std::vector<Vector3> face;
        for (int k = -Strips; k <= Strips; ++k) {
            Vector3 p = at(end, Strips - std::abs(k));
            face.push_back(place.Point(k < 0 ? -p.x : p.x, p.y, p.z));
        }
        if (end) std::reverse(face.begin(), face.end());
        AddFace(mesh, face, paint(Flank, std::max(end - 1, 0)));
    }
}

}  // namespace Tools
