#include "game/presentation/PathData.h"

#include <cmath>

#include "engine/core/Errors.h"

namespace Game {

FIELDS(PathCurve, startPoint, handlePoint1, handlePoint2, endPoint, distance, resolution)
FIELDS(PathData, name, curves, isClosed, distance)
FIELDS(PathDataAsset, paths)

// ------------------------------------------------------------------------------------------------------------- a curve

Vector3 PathCurve::GetPointAtTime(float t) const {
    float u = Clamp01(t), v = 1 - u;
    return v * v * v * startPoint + 3 * v * v * u * handlePoint1 + 3 * v * u * u * handlePoint2 + u * u * u * endPoint;
}

Vector3 PathCurve::GetTangentAtTime(float t) const {
    float u = Clamp01(t), v = 1 - u;
    return Normalized(-v * v * startPoint + (3 * v * v - 2 * v) * handlePoint1 + (2 * u - 3 * u * u) * handlePoint2 +
                      u * u * endPoint);
}

Vector3 PathCurve::GetNormalAtTime(float t, Vector3 up) const {
    Vector3 tangent = GetTangentAtTime(t);
    return Cross(tangent, Normalized(Cross(up, tangent)));
}

Quaternion PathCurve::GetOrientationAtTime(float t, Vector3 up) const {
    return LookRotation(GetTangentAtTime(t), GetNormalAtTime(t, up));
}

void PathCurve::CalculateDistance() {
    int chords = std::max(1, static_cast<int>(std::lround(resolution)));
    distance = 0;
    for (int i = 0; i < chords; ++i) {
        auto part = [&](int chord) { return static_cast<float>(chord) / static_cast<float>(chords); };
        distance += Length(GetPointAtTime(part(i + 1)) - GetPointAtTime(part(i)));
    }
}

// -------------------------------------------------------------------------------------------------------------- a path

void PathData::CalculateDistance() {
    distance = 0;
    for (PathCurve& curve : curves) {
        curve.CalculateDistance();
        distance += curve.distance;
    }
}

float PathData::Distance() const {
    if (distance <= 0) throw Error("the path \"" + name + "\" has no length");
    return distance;
}

float PathData::FixTime(float t) const { return isClosed ? t - std::floor(t) : Clamp01(t); }

std::pair<const PathCurve&, float> PathData::At(float t) const {
    float rest = FixTime(t) * Distance();
    for (const PathCurve& curve : curves) {
        if (rest <= curve.distance && curve.distance > 0) return {curve, rest / curve.distance};
        rest -= curve.distance;
    }
    return {curves.back(), 1.f};  // by rounding
}

Vector3 PathData::GetPointAtTime(float t) const {
    auto [curve, part] = At(t);
    return curve.GetPointAtTime(part);
}
Vector3 PathData::GetTangentAtTime(float t) const {
    auto [curve, part] = At(t);
    return curve.GetTangentAtTime(part);
}
Vector3 PathData::GetNormalAtTime(float t, Vector3 up) const {
    auto [curve, part] = At(t);
    return curve.GetNormalAtTime(part, up);
}
Quaternion PathData::GetOrientationAtTime(float t, Vector3 up) const {
    auto [curve, part] = At(t);
    return curve.GetOrientationAtTime(part, up);
}

float PathData::GetClosestPointTime(Vector3 position, float startTime, float overTime, int stepCount) const {
    float start = FixTime(startTime), end = FixTime(start + overTime), found = 0;
    float closest = Length(GetPointAtTime(start) - position);
    for (int i = 0; i < stepCount; ++i) {
        float t = start + overTime * static_cast<float>(i) / static_cast<float>(stepCount);
        if (t >= end) break;
        float away = Length(GetPointAtTime(t) - position);
        if (away > closest) continue;
        closest = away;
        found = t;
    }
    return found;
}

float PathData::AdvanceTrackTime(float startTime, float metres) const {
    return FixTime(startTime + metres / Distance());
}
Vector3 PathData::AdvanceTrackPos(float startTime, float metres, float& resultTime) const {
    resultTime = AdvanceTrackTime(startTime, metres);
    return GetPointAtTime(resultTime);
}

Vector3 PathData::GetPointWithOffsetByIndex(float t, float offset) const {
    constexpr float Ahead = 0.5f;  // metres
    Vector3 point = GetPointAtTime(t);
    Vector3 way = Normalized(GetPointAtTime(AdvanceTrackTime(t, Ahead)) - point);
    return point - offset * Cross(way, Up);
}

void PathDataAsset::CalculateDistance() {
    for (PathData& path : paths) path.CalculateDistance();
}

}  // namespace Game
