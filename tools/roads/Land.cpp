#include "tools/roads/Land.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "tools/roads/Random.h"

namespace Tools {

using namespace Engine;

namespace {

constexpr const char* Names[LandKinds] = {"sea", "town", "hills", "valley", "meadow", "forest", "bridge"};
constexpr float Blend = 70;  // metres over which one kind of land turns into the next

LandKind KindOf(const std::string& name) {
    for (int i = 0; i < LandKinds; ++i)
        if (name == Names[i]) return static_cast<LandKind>(i);
    throw std::runtime_error("unknown land '" + name + "'");
}

Vector3 Hex(uint32_t hex) { return Rgb(hex).color; }

}  // namespace

LandShape::LandShape(const RoadPlan& plan, const RoadLine& line)
    : line(line), lamps(plan.lamps), seed(plan.seed), water(plan.water) {
    for (auto& land : plan.land) stretches.push_back({land.from, {KindOf(land.left), KindOf(land.right)}});
}

LandKind LandShape::Kind(float along, float sideways) const {
    size_t i = 0;
    while (i + 1 < stretches.size() && stretches[i + 1].from <= along) ++i;
    return stretches[i].side[sideways > 0];
}

bool LandShape::Wild(float along, float sideways) const {
    LandKind kind = Kind(along, sideways);
    return kind != LandKind::Town && kind != LandKind::Sea && kind != LandKind::Bridge;
}

float LandShape::Share(LandKind kind, float along, float sideways) const {
    float share = stretches[0].side[sideways > 0] == kind;
    for (size_t i = 1; i < stretches.size(); ++i) {
        float part = Smooth(-Blend / 2, Blend / 2, along - stretches[i].from);
        share += part * ((stretches[i].side[sideways > 0] == kind) - share);
    }
    return share;
}

float LandShape::Lit(float along) const {
    float lit = 0;
    for (int side : {-1, 1}) {
        float paved = 0;
        for (auto kind : {LandKind::Town, LandKind::Sea, LandKind::Bridge}) paved += Share(kind, along, side);
        lit = std::max(lit, paved);
    }
    for (auto& zone : lamps) {
        float away = std::abs(along - zone.at - zone.length / 2) - zone.length / 2;
        lit = std::max(lit, Smooth(20, -20, away));
    }
    return lit;
}

float LandShape::Height(float along, float sideways, Vector3 p) const {
    float road = line.Surface(along, std::clamp(sideways, -Kerb, Kerb)).y, d = std::abs(sideways) - Kerb;
    float bridge = Share(LandKind::Bridge, along, sideways);
    if (d <= 0 && bridge == 0) return road;
    float soft = LayeredNoise(p.x / 46, p.z / 46, seed, 2), wide = LayeredNoise(p.x / 420, p.z / 420, seed + 9, 4);
    float ridge = 1 - std::abs(2 * LayeredNoise(p.x / 640, p.z / 640, seed + 5, 3) - 1);
    float height = 0;
    auto add = [&](LandKind kind, auto shape) {
        float share = Share(kind, along, sideways);
        if (share > 0) height += share * shape();
    };
    add(LandKind::Sea, [&] { return road + (water - 1.3f - road) * Smooth(-4, 32, d) - 9 * Smooth(30, 140, d); });
    add(LandKind::Town, [&] { return road + Smooth(190, 620, d) * (20 + 110 * wide); });
    add(LandKind::Hills,
        [&] { return road + Smooth(1, 46, d) * (5 + 15 * soft) + Smooth(40, 420, d) * (30 + 150 * ridge * wide); });
    add(LandKind::Valley, [&] {
        return road - Smooth(0, 60, d) * (13 + 8 * soft) - 14 * Smooth(50, 170, d) +
               Smooth(260, 800, d) * (30 + 330 * ridge * wide);
    });
    add(LandKind::Meadow, [&] {
        return road + Smooth(2, 40, d) * (3.2f * soft - 1.5f) + Smooth(150, 620, d) * (10 + 150 * wide * ridge);
    });
    add(LandKind::Forest,
        [&] { return road + Smooth(2, 40, d) * (5 * soft - 1.2f) + Smooth(70, 500, d) * (20 + 190 * wide * ridge); });
    add(LandKind::Bridge, [&] { return water - 6 + Smooth(300, 800, d) * (40 + 300 * ridge * wide); });
    return height;
}

Vector3 LandShape::Ground(float along, float sideways) const {
    Vector3 point = line.Surface(along, sideways);
    point.y = Height(along, sideways, point);
    return point;
}

Vector3 LandShape::Drawn(float along, float sideways) const {
    Vector3 point = line.Surface(along, sideways);
    const float away = std::abs(sideways), side = sideways > 0 ? 1 : -1;
    if (away <= Kerb) return point;
    const float far = FarHeight(point);
    const auto* outer = std::ranges::upper_bound(Columns, away);
    if (outer == std::end(Columns)) return {point.x, far, point.z};
    const float row = line.First() + std::floor((along - line.First()) / Row) * Row;
    auto at = [&](float later, const float* column) {
        return Ground(row + later * Row, *column * side).y - (column + 1 == std::end(Columns) ? Dip : 0);
    };
    const float u = (along - row) / Row, v = (away - outer[-1]) / (*outer - outer[-1]);
    const float first = at(0, outer - 1), last = at(1, outer), third = u > v ? at(1, outer - 1) : at(0, outer);
    const float near =
        u > v ? first + u * (third - first) + v * (last - third) : first + v * (third - first) + u * (last - third);
    point.y = std::max(far, near);
    return point;
}

Vector3 LandShape::Node(int x, int z, Nearest& nearest) const {
    constexpr float Hidden = 74, Under = 9;  // below the finer ground beside the road
    Vector3 p(x * Cell, 0, z * Cell);
    nearest = line.Find(p);
    p.y = Height(nearest.along, nearest.sideways, p);
    if (!IsPastEnds(p, nearest)) p.y -= Under * Smooth(Hidden + 20, Hidden - 10, std::abs(nearest.sideways));
    return p;
}

bool LandShape::IsPastEnds(Vector3 position, const Nearest& nearest) const {
    constexpr float Near = 10;  // more than the nearest place is told to
    auto ahead = [&](float end) {
        const Placement place = line.At(end);
        return Dot(position - place.origin, place.forward);
    };
    if (nearest.along < line.First() + Near) return ahead(line.First()) < 0;
    return nearest.along > line.Last() - Near && ahead(line.Last()) > 0;
}

float LandShape::FarHeight(Vector3 position) const {
    float x = position.x / Cell, z = position.z / Cell;
    int i = static_cast<int>(std::floor(x)), k = static_cast<int>(std::floor(z));
    auto at = [&](int dx, int dz) {
        Nearest nearest;
        return Node(i + dx, k + dz, nearest).y;
    };
    float u = x - i, v = z - k, a = at(0, 0), d = at(1, 1);
    if (v > u) {
        float c = at(0, 1);
        return a + v * (c - a) + u * (d - c);
    }
    float b = at(1, 0);
    return a + u * (b - a) + v * (d - b);
}

Vector3 LandShape::FarNormal(Vector3 p) const {
    auto slope = [&](Vector3 way) { return way * 2.f + Up * (FarHeight(p + way) - FarHeight(p - way)); };
    return Normalized(Cross(slope(Forward * Cell), slope(Right * Cell)));
}

Vector3 LandShape::Color(float along, float sideways, Vector3 p, float steepness) const {
    float patch = LayeredNoise(p.x / 17, p.z / 17, seed + 3, 3), d = std::abs(sideways) - Kerb;
    Vector3 grass = Lerp(Hex(0x33502A), Hex(0x66703E), patch), wood = Lerp(Hex(0x33441F), Hex(0x55652F), patch);
    Vector3 far = Lerp(wood, Hex(0x6D7843), Smooth(0.42f, 0.7f, LayeredNoise(p.x / 130, p.z / 130, seed, 2)));
    Vector3 color{0};
    color += Share(LandKind::Sea, along, sideways) *
             Lerp(Hex(0xDCC79C), Hex(0xB29C74), Smooth(water + 1.6f, water + 0.3f, p.y));
    color += Share(LandKind::Town, along, sideways) * Lerp(Hex(0x6F6B63), far, Smooth(150, 260, d));
    for (auto kind : {LandKind::Hills, LandKind::Valley, LandKind::Meadow, LandKind::Bridge})
        color += Share(kind, along, sideways) * Lerp(grass, far, Smooth(60, 200, d));
    color +=
        Share(LandKind::Forest, along, sideways) * Lerp(Lerp(grass, wood, Smooth(0, 9, d)), far, Smooth(60, 200, d));
    Vector3 rock = Lerp(Hex(0x665F52), Hex(0x7F7565), patch);
    return Lerp(color, rock, Smooth(0.30f, 0.62f, steepness));
}

}  // namespace Tools
