#pragma once

#include "engine/core/ValueTypes.h"
#include "game/Game.h"

// Ways through space that cameras and display cars follow. Places on a path are told by a time from 0, its start, to 1,
// its end, in proportion to the length.
namespace Game {

struct PathCurve {  // a cubic Bézier curve
    Vector3 startPoint{0}, handlePoint1{0}, handlePoint2{0}, endPoint{0};
    float distance = 0;     // its length, once measured
    float resolution = 25;  // chords that it is measured with

    Vector3 GetPointAtTime(float t) const;  // of the own curve, held within 0..1, like the others
    Vector3 GetTangentAtTime(float t) const;
    Vector3 GetNormalAtTime(float t, Vector3 up) const;
    Quaternion GetOrientationAtTime(float t, Vector3 up) const;
    void CalculateDistance();
    TYPE(PathCurve)
};

struct PathData {
    std::string name;
    List<PathCurve> curves;  // each goes on where the last one ends
    bool isClosed = false;   // times beyond the ends go round; otherwise they are held within
    float distance = 0;      // its length, once measured

    void CalculateDistance();  // by whoever loads it, before it is used
    float Distance() const;    // throws for a path without a length
    float FixTime(float t) const;
    const PathCurve& GetCurveAtTime(float t) const { return At(t).first; }
    Vector3 GetPointAtTime(float t) const;
    Vector3 GetTangentAtTime(float t) const;
    Vector3 GetNormalAtTime(float t, Vector3 up) const;
    Quaternion GetOrientationAtTime(float t, Vector3 up) const;

    // The time within startTime..startTime + overTime that comes closest, found in so many steps; 0 where a window goes
    // past the end.
    float GetClosestPointTime(Vector3 position, float startTime, float overTime, int stepCount) const;
    float AdvanceTrackTime(float startTime, float metres) const;  // so much further on
    Vector3 AdvanceTrackPos(float startTime, float metres, float& resultTime) const;
    Vector3 GetPointWithOffsetByIndex(float t, float offset) const;  // metres to the right of the way
    TYPE(PathData)

private:
    std::pair<const PathCurve&, float> At(float t) const;
};

struct PathDataAsset {
    List<PathData> paths;
    void CalculateDistance();
    TYPE(PathDataAsset)
};

}  // namespace Game
