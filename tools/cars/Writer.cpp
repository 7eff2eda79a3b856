#include "tools/cars/Writer.h"

#include <algorithm>
#include <cmath>

#include "tools/cars/Colours.h"

namespace Cars {

Normals NormalsOf(Field solid) {
    return [solid = std::move(solid)](Vector3 p) {
        Vector3 normal = Normalized(Gradient(solid, p));
        if (std::fabs(p.x) < 1e-4f) normal = Normalized({0, normal.y, normal.z});
        return normal;
    };
}

Vector3 Levelled(Vector3 normal) { return Normalized({normal.x, std::max(normal.y, -0.3f), normal.z}); }

// Thin lines that the shader widens from far away: it must know where to.
static bool Widens(int swatch, float width) {
    return swatch == Gap || swatch == Rubber || ((swatch == Chrome || swatch == GlossBlack) && width < 0.02f);
}
static bool Widens(Vector4 way) { return way.r + way.g + way.b < 2.9f; }  // of all else it is white

uint32_t Writer::Add(Vector3 p, Vector3 n, Vector2 uv, float light) {
    const int key[] = {static_cast<int>(std::lround(p.x * 1e5f)),  static_cast<int>(std::lround(p.y * 1e5f)),
                       static_cast<int>(std::lround(p.z * 1e5f)),  static_cast<int>(std::lround(n.x * 500)),
                       static_cast<int>(std::lround(n.y * 500)),   static_cast<int>(std::lround(n.z * 500)),
                       static_cast<int>(std::lround(uv.x * 1e5f)), static_cast<int>(std::lround(uv.y * 1e5f)),
                       static_cast<int>(std::lround(light * 255))};
    std::string bytes(reinterpret_cast<const char*>(key), sizeof key);
    auto [found, isNew] = known.emplace(std::move(bytes), static_cast<uint32_t>(mesh.positions.size()));
    if (isNew) mesh.AddVertex(p, n, uv, {1, 1, 1, light});
    return found->second;
}

void Writer::Triangle(uint32_t a, uint32_t b, uint32_t c) {
    if (a == b || b == c || c == a) return;
    auto &p = mesh.positions, &n = mesh.normals;
    if (Dot(Cross(p[b] - p[a], p[c] - p[a]), n[a] + n[b] + n[c]) < 0) std::swap(b, c);
    mesh.AddTriangle(a, b, c);
}

void Writer::Surface(const Skin& skin, const Normals& normals, int swatch, float light) {
    std::vector<uint32_t> place;
    for (Vector3 p : skin.points) place.push_back(Add(p, normals(p), Swatch(swatch), light));
    for (auto& t : skin.triangles) Triangle(place[t.corner[0]], place[t.corner[1]], place[t.corner[2]]);
}

void Writer::Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 viewer, int swatch, float light) {
    Vector3 normal = Normalized(Cross(Normalized(c - a), Normalized(d - b)));
    if (normal == Vector3(0)) return;  // as thin as a line
    if (Dot(normal, viewer - (a + c) / 2.f) < 0) normal = -normal;
    uint32_t place[4];
    int i = 0;
    for (Vector3 p : {a, b, c, d}) place[i++] = Add(p, normal, Swatch(swatch), light);
    Triangle(place[0], place[1], place[2]);
    Triangle(place[0], place[2], place[3]);
}

void Writer::Box(Vector3 centre, Vector3 size, int swatch, const Quaternion& turn, float taper) {
    Vector3 corner[8];
    for (int i = 0; i < 8; ++i) {
        float share = i & 2 ? taper : 1;  // the upper end may be smaller
        Vector3 p((i & 1 ? 0.5f : -0.5f) * size.x * share, (i & 2 ? 0.5f : -0.5f) * size.y,
                  (i & 4 ? 0.5f : -0.5f) * size.z * share);
        corner[i] = centre + turn * p;
    }
    constexpr int faces[6][4] = {{0, 2, 3, 1}, {5, 7, 6, 4}, {4, 6, 2, 0}, {1, 3, 7, 5}, {2, 6, 7, 3}, {4, 0, 1, 5}};
    for (auto& f : faces) {
        Vector3 a = corner[f[0]], b = corner[f[1]], c = corner[f[2]], d = corner[f[3]];
        Quad(a, b, c, d, (a + c) - centre, swatch);
    }
}

void Writer::Tube(Vector3 from, Vector3 to, float radius, int sides, int swatch, bool closed) {
    Vector3 along = Normalized(to - from);
    Vector3 across = Normalized(Cross(along, std::fabs(along.y) > 0.9f ? Forward : Up)), third = Cross(along, across);
    for (int i = 0; i < sides; ++i) {
        uint32_t place[4];
        int n = 0;
        Vector3 rim[2];
        for (int step : {i, i + 1}) {
            float a = 2 * Pi * (step % sides) / sides;
            Vector3 out = across * std::cos(a) + third * std::sin(a);
            rim[step - i] = to + out * radius;
            place[n++] = Add(from + out * radius, out, Swatch(swatch));
            place[n++] = Add(to + out * radius, out, Swatch(swatch));
        }
        Triangle(place[0], place[3], place[1]);
        Triangle(place[0], place[2], place[3]);
        if (closed)
            Triangle(Add(to, along, Swatch(swatch)), Add(rim[0], along, Swatch(swatch)),
                     Add(rim[1], along, Swatch(swatch)));
    }
}

void Writer::Ribbon(const std::vector<Vector3>& line, const Field& solid, float width, float lift, int swatch,
                    float round) {
    uint32_t before[2] = {};
    bool closed = Distance(line.front(), line.back()) < 1e-4f;
    for (size_t i = 0; i < line.size(); ++i) {
        Vector3 last = i ? line[i - 1] : closed ? line[line.size() - 2] : line[i];
        Vector3 next = i + 1 < line.size() ? line[i + 1] : closed ? line[1] : line[i];
        Vector3 normal = Normalized(Gradient(solid, line[i]));
        Vector3 side = Normalized(Cross(next - last, normal)) * (width / 2);
        if (line[i].x < 1e-4f) side.x = 0;
        Vector3 lean = Normalized(side) * round;
        uint32_t now[2] = {Add(line[i] - side + normal * lift, Normalized(normal - lean), Swatch(swatch)),
                           Add(line[i] + side + normal * lift, Normalized(normal + lean), Swatch(swatch))};
        if (Widens(swatch, width))
            for (int k : {0, 1}) {
                Vector3 out = Normalized(side) * (k ? 0.5f : -0.5f) + 0.5f;
                mesh.colors[now[k]] = {out.x, out.y, out.z, 1};
            }
        if (i) {
            Triangle(before[0], now[1], now[0]);
            Triangle(before[0], before[1], now[1]);
        }
        before[0] = now[0], before[1] = now[1];
    }
}

void Writer::Mirror() {
    Tools::Mesh half = mesh;
    auto turned = [](Vector3 v) { return Vector3(-v.x, v.y, v.z); };
    std::vector<uint32_t> place;
    for (size_t i = 0; i < half.positions.size(); ++i) {
        place.push_back(Add(turned(half.positions[i]), turned(half.normals[i]), half.uvs[i], half.colors[i].a));
        if (!Widens(half.colors[i])) continue;
        mesh.colors[place.back()] = half.colors[i];
        mesh.colors[place.back()].r = 1 - half.colors[i].r;
    }
    for (size_t i = 0; i < half.indices.size(); i += 3)
        mesh.AddTriangle(place[half.indices[i]], place[half.indices[i + 2]], place[half.indices[i + 1]]);
}

}  // namespace Cars
