#include "game/debug/TrajectoryProjector.h"

#include "engine/draw/LineRenderer.h"
#include "engine/scene/Scene.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(TrajectoryProjector, IsDrawTrajectories)

void TrajectoryProjector::LoadTrajectories() {
    for (auto& info : trajectoryInfos) {
        trajectories.push_back(New<Trajectory>(info));
        if (IsDrawTrajectories) Draw(*trajectories.back());
    }
}

void TrajectoryProjector::Clear() {
    trajectories.clear();
    Object().DestroyChildren();
}

void TrajectoryProjector::Draw(const Trajectory& line) {
    constexpr int Step = 8;  // every so many points
    constexpr float Above = 0.15f;
    List<Vector3> points;
    for (int i = 0; i < line.Count(); i += Step) points.push_back(line.GetPointByIndex(i) + Vector3(0, Above, 0));
    auto& drawn = SceneObject::Make(line.trajectoryInfo.id, &Object()).Add<LineRenderer>();
    drawn.material = Material::Load("Effects/Line");
    drawn.startColor = drawn.endColor =
        line.trajectoryInfo.id == "center" ? Color{1, 0.5f, 0.1f} : Color{0.2f, 0.9f, 0.8f};
    drawn.SetPoints(points);
}

TrajectoryProjector* TrajectoryProjector::Shown() { return Scenes::FindFirst<TrajectoryProjector>(); }

void TrajectoryProjector::Switch() {
    if (auto* shown = Shown()) return shown->Object().Destroy();
    auto& projector = SceneObject::Make("Lanes").Add<TrajectoryProjector>();
    const TrackData& track = *RaceController::Instance()->RaceData()->Track;
    for (const char* id : {"center", "lane_1", "lane_2", "lane_3", "lane_4"})
        projector.trajectoryInfos.push_back({.id = id, .scene = track.Scene, .track = track.Road});
    projector.LoadTrajectories();
}

}  // namespace Game
