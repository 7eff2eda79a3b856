#include <algorithm>
#include <cmath>

#include "tools/cars/Skin.h"

// Lines over a solid, traced by rays that leave an axis inside it. The rays of one line stand in one upright plane;
// the planes fan around both ends and lie side by side between them.
namespace Cars {

namespace {

struct Axis {
    float front, back, height;  // where the fans begin; the height that rays leave from
    // Shorter than the rays are near the top, or lines would turn back there: the skin would lie double, with pinholes
    // where it turns.
    float slideFront, slideBack;
    int fanFront, middle, fanBack;  // numbers of planes
    float lowest;                   // angle of the first ray, degrees
};

struct Plane {
    Vector3 heading;
    float z;
    float slide;  // the origin moves this far while the ray rises, or all lines would meet in a pole
    float turn;   // degrees from straight ahead
};

std::vector<Plane> Planes(const Axis& axis) {
    std::vector<Plane> planes;
    auto fan = [&](float turn, float z, float slide) {
        float a = turn * DegreesToRadians;
        planes.push_back({{std::sin(a), 0, std::cos(a)}, z, slide, turn});
    };
    for (int i = 0; i < axis.fanFront; ++i) {
        float turn = 90.f * i / axis.fanFront;
        fan(turn, axis.front, axis.slideFront * (1 - turn / 90));
    }
    for (int i = 0; i <= axis.middle; ++i) fan(90, axis.front + (axis.back - axis.front) * i / axis.middle, 0);
    for (int i = 1; i <= axis.fanBack; ++i) {
        float turn = 90 + 90.f * i / axis.fanBack;
        fan(turn, axis.back, -axis.slideBack * (turn / 90 - 1));
    }
    planes.front().heading = {0, 0, 1};
    planes.back().heading = {0, 0, -1};
    return planes;
}

constexpr int Rays = 400;

std::vector<Vector3> Profile(const Field& solid, const Axis& axis, const Plane& plane) {
    std::vector<Vector3> points;
    for (int i = 0; i <= Rays; ++i) {
        float angle = (axis.lowest + (90 - axis.lowest) * i / Rays) * DegreesToRadians;
        float rise = std::max(angle, 0.f) / (Pi / 2);
        Vector3 origin(0, axis.height, plane.z + plane.slide * rise * rise);
        Vector3 direction = plane.heading * std::cos(angle) + Up * std::sin(angle);
        if (i == Rays) direction = Up;
        float low = 0, high = 4;
        for (int step = 0; step < 24; ++step) {
            float t = (low + high) / 2;
            (solid(origin + direction * t) < 0 ? low : high) = t;
        }
        points.push_back(origin + direction * low);
    }
    return points;
}

// Spreads `steps` points between two places of a profile by length and by how much the surface turns.
void Spread(const std::vector<Vector3>& profile, const std::vector<float>& measure, float from, float to, int steps,
            std::vector<Vector3>& out) {
    auto at = [&](float place) {
        int i = std::clamp(static_cast<int>(place), 0, Rays - 1);
        return std::pair(i, place - i);
    };
    auto measured = [&](float place) {
        auto [i, t] = at(place);
        return measure[i] + (measure[i + 1] - measure[i]) * t;
    };
    float begin = measured(from), end = measured(to);
    for (int step = 1; step <= steps; ++step) {
        float wanted = begin + (end - begin) * step / steps;
        auto found = std::upper_bound(measure.begin() + 1, measure.end() - 1, wanted);
        auto i = found - measure.begin() - 1;
        float t = (wanted - measure[i]) / std::max(measure[i + 1] - measure[i], 1e-7f);
        out.push_back(profile[i] + (profile[i + 1] - profile[i]) * std::clamp(t, 0.f, 1.f));
    }
}

// The first place where the value passes zero upwards, between two rays.
template <class Value>
float Landmark(float from, float last, const Value& value) {
    float before = value(static_cast<int>(from));
    for (int i = static_cast<int>(from) + 1; i <= static_cast<int>(last); ++i) {
        float now = value(i);
        if (now >= 0) return before >= 0 ? static_cast<float>(i - 1) : i - now / (now - before);
        before = now;
    }
    return last;
}

struct Measured {
    std::vector<Vector3> points, normals;
    std::vector<float> length;  // along the profile, longer where it turns
};

Measured Measure(const Field& solid, const Axis& axis, const Plane& plane) {
    Measured m;
    m.points = Profile(solid, axis, plane);
    for (auto& p : m.points) m.normals.push_back(Normalized(Gradient(solid, p)));
    m.length.push_back(0);
    for (int i = 1; i <= Rays; ++i)
        m.length.push_back(m.length.back() + Distance(m.points[i], m.points[i - 1]) +
                           0.30f * Distance(m.normals[i], m.normals[i - 1]));
    return m;
}

Loft Finish(std::vector<std::vector<Vector3>> lines, const Field& solid) {
    for (auto& line : lines)
        for (auto& p : line) {
            p = OnSkin(solid, p);
            if (p.x < 1e-4f) p.x = 0;
        }
    for (auto* end : {&lines.front(), &lines.back()})
        for (auto& p : *end) p.x = 0;
    return {std::move(lines), {}};
}

}  // namespace

Loft LoftBody(const Shape& shape, int detail) {
    const Proportions& s = shape.size;
    Field solid = [&](Vector3 p) { return shape.Body(p); }, floor = [&](Vector3 p) { return shape.Floor(p) - p.y; };
    const float height = s.clearance + 0.52f * (s.belt - s.clearance);
    Axis axis{shape.frontAxle,
              shape.rearAxle,
              height,
              std::min(0.6f * s.frontOverhang, 0.8f * (s.hood - height)),
              std::min(0.6f * (shape.rearAxle - shape.tail), 0.8f * (s.deck - height)),
              detail ? 8 : 17,
              detail ? 19 : 38,
              detail ? 7 : 14,
              -80};
    const int steps[5] = {1, detail ? 5 : 8, detail ? 3 : 5, detail ? 2 : 3, detail ? 2 : 5};

    std::vector<std::vector<Vector3>> lines;
    std::vector<Plane> planes = Planes(axis);
    for (const Plane& plane : planes) {
        Measured m = Measure(solid, axis, plane);
        auto facesRoad = [&](int i) { return Dot(m.normals[i], Normalized(Gradient(floor, m.points[i]))); };
        float sill = Landmark(0, Rays, [&](int i) { return 0.55f - facesRoad(i); });
        float shoulder = Landmark(sill, Rays, [&](int i) { return m.normals[i].y - 0.62f; });
        float crease = Landmark(sill, shoulder, [&](int i) { return m.points[i].y - shape.crease.At(m.points[i].z); });
        crease = std::min(crease, sill + 0.75f * (shoulder - sill));
        // Where the rounded edge ends. With no point there, what hood and deck mirror would have dents.
        constexpr float hardlyTurns = 1.6f;  // radians a metre
        float flat = Landmark(shoulder + 1, Rays, [&](int i) {
            return hardlyTurns * Distance(m.points[i], m.points[i - 1]) - Distance(m.normals[i], m.normals[i - 1]);
        });
        float start = std::max(0.f, Landmark(0, sill, [&](int i) { return 0.93f - facesRoad(i); }));
        std::vector<Vector3> line;
        Spread(m.points, m.length, start, start, 1, line);
        Spread(m.points, m.length, start, sill, steps[0], line);
        Spread(m.points, m.length, sill, crease, steps[1], line);
        Spread(m.points, m.length, crease, shoulder, steps[2], line);
        Spread(m.points, m.length, shoulder, flat, steps[3], line);
        Spread(m.points, m.length, flat, Rays, steps[4], line);
        lines.push_back(std::move(line));
    }
    Loft loft = Finish(std::move(lines), solid);
    int flank = steps[0] + steps[1] + steps[2];
    for (size_t i = 0; i + 1 < planes.size(); ++i) {
        float turn = (planes[i].turn + planes[i + 1].turn) / 2;
        Zone below = turn < 48 ? Zone::Nose : turn > 132 ? Zone::Tail : Zone::Side;
        for (int j = 0; j < flank + steps[3] + steps[4]; ++j) loft.zones.push_back(j < flank ? below : Zone::Top);
    }
    return loft;
}

Loft LoftCabin(const Shape& shape, int detail) {
    const Proportions& s = shape.size;
    Field solid = [&](Vector3 p) { return shape.Cabin(p); };
    // The cabin is open below; rays need an end.
    Field closed = [&](Vector3 p) { return std::max(shape.Cabin(p), s.belt - 0.35f - p.y); };
    float front = shape.windscreen - 0.8f * (s.height - s.cowl) / std::tan(s.windscreenAngle * DegreesToRadians);
    float back = shape.rearWindow + 0.8f * (s.height - s.deck) / std::tan(s.rearAngle * DegreesToRadians);
    if (front - back < 0.3f) front = (front + back) / 2 + 0.15f, back = front - 0.3f;
    const float height = s.belt + 0.35f * (s.height - s.belt);
    auto slide = [&](float way, float foot) {
        return std::min(0.35f * way, 0.65f * (foot + 0.8f * (s.height - foot) - height));
    };
    Axis axis{front,
              back,
              height,
              slide(shape.windscreen - front, s.cowl),
              slide(back - shape.rearWindow, s.deck),
              detail ? 7 : 14,
              detail ? 11 : 22,
              detail ? 6 : 11,
              -55};
    const int steps[2] = {detail ? 3 : 6, detail ? 5 : 7};

    std::vector<std::vector<Vector3>> lines;
    std::vector<Plane> planes = Planes(axis);
    for (const Plane& plane : planes) {
        Measured m = Measure(closed, axis, plane);
        // Begins a little under the body's skin: where the surface has dived deep enough, or is about to come out
        // again.
        int under = Rays;
        auto depth = [&](int i) { return -shape.Body(m.points[i]); };
        while (under > 0 && depth(under) < 0.035f && !(depth(under) > 0 && depth(under - 1) < depth(under))) --under;
        auto start = static_cast<float>(under);
        float roof = Landmark(start, Rays, [&](int i) {
            Vector3 p = m.points[i];
            return shape.Roof(p) - std::max({shape.Windscreen(p), shape.RearWindow(p), shape.CabinSide(p)});
        });
        std::vector<Vector3> line;
        Spread(m.points, m.length, start, start, 1, line);
        Spread(m.points, m.length, start, roof, steps[0], line);
        Spread(m.points, m.length, roof, Rays, steps[1], line);
        lines.push_back(std::move(line));
    }
    Loft loft = Finish(std::move(lines), solid);
    for (size_t i = 0; i + 1 < planes.size(); ++i) {
        float turn = (planes[i].turn + planes[i + 1].turn) / 2;
        for (int j = 0; j < steps[0] + steps[1]; ++j)
            loft.zones.push_back(j < steps[0] && turn > 40 && turn < 140 ? Zone::Side : Zone::Top);
    }
    return loft;
}

}  // namespace Cars
