/*
 * Evaluates a smooth curve through a row of points, with one cubic Bezier piece between
 * neighbours. At turns t into a piece and its four control points; PointAt and TangentAt weigh
 * these and carry the result into the world. MoveAlong divides distances by the tangent's length
 * to move t.
 */
#include "engine/scene/BezierSpline.h"

#include <algorithm>

#include "engine/core/Errors.h"

namespace Engine {

FIELDS(SplinePoint, position, handle)
FIELDS(BezierSpline, point)

Vector3 BezierSpline::Handle(int index) const {
    if (point[index].handle != Vector3(0)) return point[index].handle;
    // Without a handle of its own, a point inside takes a sixth of the way between its two
    // neighbours, and an end point a third of the way to its one neighbour.
    int before = std::max(index - 1, 0), after = std::min(index + 1, point.Count() - 1);
    return (point[after].position - point[before].position) / (3.f * static_cast<float>(after - before));
}

BezierSpline::Stretch BezierSpline::At(float t) const {
    if (point.Count() < 2) throw RangeError("the spline \"" + Name() + "\" needs two points");
    float along = Clamp01(t) * static_cast<float>(point.Count() - 1);
    // At t = 1 with three points, along is 2; held to stretch 1, the share becomes 1 and
    // point[index + 1] stays in range.
    int index = std::min(static_cast<int>(along), point.Count() - 2);
    Vector3 from = point[index].position, to = point[index + 1].position;
    return {from, from + Handle(index), to - Handle(index + 1), to, along - static_cast<float>(index)};
}

Vector3 BezierSpline::PointAt(float t) const {
    Stretch at = At(t);
    float a = 1 - at.share, b = at.share;
    return Object().ToWorld(a * a * a * at.from + 3 * a * a * b * at.leave + 3 * a * b * b * at.arrive +
                            b * b * b * at.to);
}

Vector3 BezierSpline::TangentAt(float t) const {
    Stretch at = At(t);
    float a = 1 - at.share, b = at.share;
    Vector3 way =
        3 * a * a * (at.leave - at.from) + 6 * a * b * (at.arrive - at.leave) + 3 * b * b * (at.to - at.arrive);
    // t crosses Count - 1 stretches, so the slope by share is multiplied by that number.
    return TransformDirection(Object().ToWorld(), way * static_cast<float>(point.Count() - 1));
}

Vector3 BezierSpline::MoveAlong(float& t, float distance, int accuracy) const {
    static constexpr float Least = 0.01f;  // metres for a whole t: where points lie on one another
    auto speed = [this](float at) { return std::max(Length(TangentAt(at)), Least); };
    const float step = distance / static_cast<float>(std::max(accuracy, 1));
    for (int i = 0; i < accuracy; ++i) t = Clamp01(t + step / speed(t + step / speed(t) / 2));  // by the middle's speed
    return PointAt(t);
}

}  // namespace Engine
