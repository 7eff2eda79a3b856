#include "game/car/TrajectoryController.h"

#include "game/rules/RaceData.h"

namespace Game {

FIELDS(TrajectoryController)

void TrajectoryController::Init(const RaceData& race) {
    scene = race.Track->Scene;
    trackId = race.Track->Road;
    lanes.clear();
    centralTrajectory = LoadTrajectory(CENTER, TrajectoryType::Center);
    jitterTrajectory = LoadTrajectory(JITTER, TrajectoryType::Jitter);
}

Ptr<Trajectory> TrajectoryController::LoadTrajectory(const std::string& id, TrajectoryType type) const {
    return New<Trajectory>(TrajectoryInfo{id, scene, trackId, type});
}

Ptr<Trajectory> TrajectoryController::GetLaneTrajectory(const std::string& id) {
    Ptr<Trajectory>& lane = lanes[id];
    if (!lane) lane = LoadTrajectory(id, TrajectoryType::Lane);
    return lane;
}

void TrajectoryController::LoadTrajectories() {
    for (int lane = 1; lane <= 4; ++lane) GetLaneTrajectory("lane_" + std::to_string(lane));
}

List<Ptr<Trajectory>> TrajectoryController::LaneTrajectories() const {
    List<Ptr<Trajectory>> all;
    for (auto& [id, lane] : lanes) all.push_back(lane);
    return all;
}

float TrajectoryController::CentralToTrajectoryTime(float centralTime, const Trajectory& trajectory) const {
    return trajectory.GetTimeByPos(centralTrajectory->GetPointAtTime(centralTime));
}
float TrajectoryController::TrajectoryToCentralTime(float time, const Trajectory& trajectory) const {
    return centralTrajectory->GetTimeByPos(trajectory.GetPointAtTime(time));
}

}  // namespace Game
