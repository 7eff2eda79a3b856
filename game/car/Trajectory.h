#pragma once

#include <string>

#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "engine/core/Pointers.h"
#include "game/Game.h"

namespace Game {

enum class TrajectoryType { Center, Lane, Jitter };

struct TrajectoryInfo {
    std::string id = "center";
    std::string scene, track;
    TrajectoryType type = TrajectoryType::Center;
};

struct TrajectoryPointTransform {
    float time;
    Vector3 position;
    Quaternion rotation;
};

// A line along a road. Places on it are times from 0 to 1, that follow the points, not the metres: point k of N stands
// at k / N. A positive offset lies to the right of the way.
class Trajectory {
public:
    explicit Trajectory(TrajectoryInfo info);  // loads it; throws when there is no such line
    Trajectory(TrajectoryInfo info, List<Vector3> points);

    const TrajectoryInfo trajectoryInfo;
    int Count() const { return pointList.Count(); }
    float Distance() const { return distance; }  // metres

    int GetIndexAtTime(float time) const;
    Vector3 GetPointByIndex(int index) const;
    Vector3 GetPointAtTime(float time) const;
    TrajectoryPointTransform GetTransformByTime(float time) const;  // looks along the way
    Vector3 TransformOffset(float time, Vector3 offset) const;      // right, up and forward from the point before
    Vector3 GetPointWithOffsetByIndex(int index, float offset) const;
    Vector3 GetPointWithOffsetByTime(float time, float offset) const {
        return GetPointWithOffsetByIndex(GetIndexAtTime(time), offset);
    }
    float AdvanceTrackTime(float startTime, float distance) const;                      // so many metres on
    Vector3 AdvanceTrackPos(float startTime, float distance, float& resultTime) const;  // the point before that place

    // Where the line passes closest to a position.
    float GetTimeByPos(Vector3 position) const;  // anywhere; slow, for setting a race up
    float GetTimeByPos(Vector3 position, float startTime, float endTime, float step) const;
    float GetClosestTime(Vector3 position, float startTime) const;                           // among the next 50 points
    Vector3 GetClosestPosition(Vector3 position, float startTime, float& resultTime) const;  // from there to the end

private:
    Vector3 Interpolate(float time) const;
    List<Vector3> pointList;
    float distance = 0;
};

}  // namespace Game
