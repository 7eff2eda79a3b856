#include "tools/cars/Shape.h"

#include <algorithm>
#include <cmath>

namespace Cars {

float Step(float from, float to, float x) {
    float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * t * (t * (t * 6 - 15) + 10);
}

float SmoothMax(float a, float b, float rounding) {
    float near = std::max(rounding - std::fabs(a - b), 0.f);
    return std::max(a, b) + near * near / (4 * rounding);
}

Vector3 Gradient(const Field& field, Vector3 p) {
    constexpr float step = 0.0015f;
    Vector3 result;
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 low = p, high = p;
        low[axis] -= step;
        high[axis] += step;
        result[axis] = (field(high) - field(low)) / (2 * step);
    }
    return result;
}

Vector3 OnSkin(const Field& solid, Vector3 p) {
    for (int i = 0; i < 4; ++i) {
        float distance = solid(p);
        if (std::fabs(distance) < 1e-5f) break;
        Vector3 slope = Gradient(solid, p);
        p -= slope * (distance / std::max(Dot(slope, slope), 0.05f));
    }
    return p;
}

Curve::Curve(std::vector<Vector2> given) : points(std::move(given)) {
    std::sort(points.begin(), points.end(), [](Vector2 a, Vector2 b) { return a.x < b.x; });
    size_t n = points.size();
    std::vector<float> diagonal(n, 1), right(n, 0);
    bends.assign(n, 0);
    for (size_t i = 1; i + 1 < n; ++i) {
        float before = points[i].x - points[i - 1].x, after = points[i + 1].x - points[i].x;
        float turn = 6 * ((points[i + 1].y - points[i].y) / after - (points[i].y - points[i - 1].y) / before);
        diagonal[i] = 2 * (before + after) - before * right[i - 1];
        right[i] = after / diagonal[i];
        bends[i] = (turn - before * bends[i - 1]) / diagonal[i];
    }
    for (size_t i = n - 1; i-- > 1;) bends[i] -= right[i] * bends[i + 1];
}

float Curve::At(float z) const {
    size_t i = 1;
    while (i + 1 < points.size() && points[i].x < z) ++i;
    Vector2 a = points[i - 1], b = points[i];
    float h = b.x - a.x, held = std::clamp(z, points.front().x, points.back().x);
    float s = (b.x - held) / h, t = (held - a.x) / h;
    float value = s * a.y + t * b.y + ((s * s * s - s) * bends[i - 1] + (t * t * t - t) * bends[i]) * h * h / 6;
    if (held == z) return value;
    float slope = (b.y - a.y) / h + (z < held ? -(2 * bends[i - 1] + bends[i]) : bends[i - 1] + 2 * bends[i]) * h / 6;
    return value + slope * (z - held);
}

Shape::Shape(const Proportions& s)
    : size(s),
      half(s.width / 2),
      frontAxle(s.wheelbase / 2),
      rearAxle(-s.wheelbase / 2),
      nose(frontAxle + s.frontOverhang),
      tail(nose - s.length),
      lipFront(s.clearance + 0.07f),
      lipRear(Floor({0, 0, tail}) - 0.04f),
      windscreen(frontAxle - s.cowlSet),
      rearWindow(tail + s.deckSet) {
    float a = frontAxle, b = rearAxle;
    width = Curve({{nose, 0.97f * half * s.widthNose},
                   {a, half * s.widthNose},
                   {0.05f, half * s.widthMiddle},
                   {b, half * s.widthRear},
                   {tail, half * s.widthTail}});
    crease = Curve({{nose, s.creaseFront - 0.02f},
                    {a, s.creaseFront},
                    {0, 0.55f * s.creaseFront + 0.45f * s.creaseRear},
                    {b, s.creaseRear},
                    {tail, s.creaseRear}});
    centre = Curve({{nose, s.nose},
                    {a, s.hood},
                    {windscreen, s.cowl},
                    {windscreen - 0.5f, s.cowl + 0.02f},
                    {rearWindow, s.deck},
                    {tail, s.tail}});
    edge = Curve({{nose, s.nose - 0.01f}, {a, s.fender}, {0, s.belt}, {b, s.haunch}, {tail, s.tail - 0.01f}});
}

float Shape::Floor(Vector3 p) const {
    const float rise = 0.27f + 0.13f * Step(0.5f * half, 0.75f * half, std::fabs(p.x));
    return size.clearance + rise * (rearAxle - tail) * Step(rearAxle, tail + 0.2f, p.z);
}

float Shape::Top(Vector3 p) const {
    const float across = Step(0.20f, 0.92f, std::fabs(p.x) / width.At(p.z));
    return centre.At(p.z) * (1 - across) + edge.At(p.z) * across;
}

float Shape::Body(Vector3 p) const {
    float x = std::fabs(p.x), y = p.y, z = p.z;
    float w = width.At(z), d = y - crease.At(z);
    float door = 0.024f * std::exp(-std::pow((d + 0.22f) / 0.13f, 2.f) - std::pow(z / 1.05f, 4.f));
    // Around the wheels the flank hardly leans in below its crease, or the tyres would stand out of it.
    float fender = std::exp(-std::pow((z - frontAxle) / 0.5f, 2.f)) +
                   std::exp(-std::pow(std::max(z - rearAxle, 0.f) / 0.55f, 2.f));
    float lean = size.leanBelow * (1 - 0.85f * std::min(fender, 1.f));
    float above =
        (x - w + size.leanAbove * d + 0.35f * d * std::max(d, 0.f)) / std::sqrt(1 + size.leanAbove * size.leanAbove);
    float below = (x - w - lean * d + door) / std::sqrt(1 + lean * lean);
    // The crease fades out towards both ends.
    float fade = std::max(Step(frontAxle - 0.1f, nose, z), Step(rearAxle + 0.1f, tail, z));
    float side = SmoothMax(above, below, size.creaseRound + (0.20f - size.creaseRound) * fade);

    float top = y - Top(p) + 0.035f * x * x * Step(windscreen - 0.2f, windscreen + 0.1f, z) -
                size.ducktail * std::pow(std::clamp((tail + 0.40f - z) / 0.40f, 0.f, 1.f), 2.f);

    float e = y - size.tip;
    float back = (e > 0 ? size.rakeFront : size.chin) * e * e;
    float front = 0.93f * (z - nose + size.sweepFront * std::pow(x / half, 2.3f) + back);
    e = y - size.tail + 0.10f;
    back = e > 0 ? 0.3f * e * e / (e + 0.05f) : 0.6f * size.rakeRear * e * e;
    float rear = 0.96f * (tail + size.sweepRear * std::pow(x / half, 2.6f) + back - z);
    float floor = Floor(p) - y;

    float solid = SmoothMax(side, top, 0.085f);
    solid = SmoothMax(solid, front, size.noseRound);
    solid = SmoothMax(solid, rear, 0.085f);
    return SmoothMax(solid, floor, 0.05f);
}

float Shape::Windscreen(Vector3 p) const {
    float a = size.windscreenAngle * DegreesToRadians;
    return (p.y - size.cowl + 0.01f) * std::cos(a) + (p.z - windscreen + 0.20f * p.x * p.x) * std::sin(a);
}

Vector3 Shape::OnWindscreen(float height) const {
    return {0, height, windscreen - (height - size.cowl + 0.01f) / std::tan(size.windscreenAngle * DegreesToRadians)};
}

float Shape::Roof(Vector3 p) const {
    float z = p.z - size.roofPeak;
    return p.y - size.height + size.roofCurve * z * z + 0.075f * p.x * p.x;
}

float Shape::RearWindow(Vector3 p) const {
    float b = size.rearAngle * DegreesToRadians;
    return (p.y - size.deck + 0.01f) * std::cos(b) - (p.z - rearWindow - 0.13f * p.x * p.x) * std::sin(b);
}

float Shape::SideWindow(Vector3 p) const {
    float e = p.y - size.belt;
    return (std::fabs(p.x) - size.cabinWidth * half * (1 - 0.045f * p.z * p.z) + size.cabinLean * e + 0.22f * e * e) /
           std::sqrt(1 + size.cabinLean * size.cabinLean);
}

float Shape::CabinSide(Vector3 p) const {
    // The pillars flow into the shoulder.
    return SideWindow(p) - 0.021f * std::exp(std::min(0.f, -(p.y - edge.At(p.z) + 0.02f) / 0.03f));
}

float Shape::Cabin(Vector3 p) const {
    float solid = SmoothMax(Windscreen(p), Roof(p), 0.16f);
    solid = SmoothMax(solid, RearWindow(p), size.rearRound);
    return SmoothMax(solid, CabinSide(p), size.cabinRound);
}

}  // namespace Cars
