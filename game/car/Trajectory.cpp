#include "game/car/Trajectory.h"

#include <limits>

#include "engine/core/Errors.h"
#include "engine/files/Resources.h"
#include "game/car/TrajectorySerializer.h"
#include "game/data/Config.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

namespace {

constexpr float Farthest = std::numeric_limits<float>::max();

List<Vector3> Load(const TrajectoryInfo& info) {
    std::string path = ResourcesManager::ToPath(Config::TRAJECTORY_URI, info.scene, info.track, info.id);
    const auto* file = Resources::Find(ResourceKind::Data, path);
    if (!file) throw ResourceError("<color=#eeeeee>Trajectory file \"<i><b>" + path + "</b></i>\" not found!</color>");
    return TrajectorySerializer::ReadTrajectory(Resources::Read(*file));
}

}  // namespace

Trajectory::Trajectory(TrajectoryInfo info) : Trajectory(info, Load(info)) {}
Trajectory::Trajectory(TrajectoryInfo info, List<Vector3> points)
    : trajectoryInfo(std::move(info)), pointList(std::move(points)) {
    for (int i = 0; i + 1 < Count(); ++i) distance += Game::Distance(GetPointByIndex(i), GetPointByIndex(i + 1));
}

int Trajectory::GetIndexAtTime(float time) const {
    return static_cast<int>(Clamp01(time) * static_cast<float>(Count()));
}
Vector3 Trajectory::GetPointByIndex(int index) const {
    return pointList[static_cast<size_t>(Clamp(index, 0, Count() - 1))];
}
Vector3 Trajectory::Interpolate(float time) const {
    float place = time * static_cast<float>(Count());
    int index = static_cast<int>(place);
    return Lerp(GetPointByIndex(index), GetPointByIndex(index + 1), place - static_cast<float>(index));
}
Vector3 Trajectory::GetPointAtTime(float time) const { return Interpolate(Clamp01(time)); }

TrajectoryPointTransform Trajectory::GetTransformByTime(float time) const {
    constexpr float Ahead = 0.0001f;
    float held = Clamp(time, 0.f, 1 - Ahead);
    Vector3 position = GetPointAtTime(held);
    return {time, position, LookRotation(Normalized(GetPointAtTime(held + Ahead) - position))};
}

Vector3 Trajectory::TransformOffset(float time, Vector3 offset) const {
    int index = GetIndexAtTime(time);
    Vector3 point = GetPointByIndex(index);
    return point + LookRotation(GetPointByIndex(index + 1) - point) * offset;
}

Vector3 Trajectory::GetPointWithOffsetByIndex(int index, float offset) const {
    Vector3 point = GetPointByIndex(index);
    Vector3 way = Normalized(GetPointByIndex(index + 1) - point);
    return point + offset * Vector3(way.z, 0, -way.x);
}

float Trajectory::AdvanceTrackTime(float startTime, float metres) const {
    return Clamp01(startTime + metres / distance);
}
Vector3 Trajectory::AdvanceTrackPos(float startTime, float metres, float& resultTime) const {
    resultTime = AdvanceTrackTime(startTime, metres);
    return GetPointByIndex(GetIndexAtTime(resultTime));
}

float Trajectory::GetTimeByPos(Vector3 position) const {
    constexpr float Step = 0.0001f, Reach = 1000;
    float closest = Reach, result = 0;
    for (float time = 0; time < 1; time += Step) {
        float away = Game::Distance(position, Interpolate(time));
        if (away >= closest) continue;
        closest = away;
        result = time;
    }
    return result;
}

float Trajectory::GetTimeByPos(Vector3 position, float startTime, float endTime, float step) const {
    float closest = Farthest, result = 0;
    for (float time = startTime; time < endTime; time += step) {
        float away = Game::Distance(position, GetPointAtTime(time));
        if (away >= closest) continue;
        closest = away;
        result = time;
    }
    return result;
}

float Trajectory::GetClosestTime(Vector3 position, float startTime) const {
    constexpr int Window = 50;
    int first = static_cast<int>(startTime * static_cast<float>(Count()));
    float closest = Farthest, result = startTime;
    for (int i = first; i < first + Window; ++i) {
        float away = Game::Distance(position, GetPointByIndex(i));
        if (away >= closest) continue;
        closest = away;
        result = static_cast<float>(i) / static_cast<float>(Count());
    }
    return result;
}

Vector3 Trajectory::GetClosestPosition(Vector3 position, float startTime, float& resultTime) const {
    float closest = Farthest;
    Vector3 result = position;
    for (int i = GetIndexAtTime(startTime); i <= Count(); ++i) {
        Vector3 point = GetPointByIndex(i);
        float away = Game::Distance(position, point);
        if (away > closest) continue;
        closest = away;
        result = point;
        resultTime = static_cast<float>(i) / static_cast<float>(Count());
    }
    return result;
}

}  // namespace Game
