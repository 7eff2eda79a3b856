#include "game/race/ObstaclesController.h"

#include "engine/files/JsonFile.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Animator.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(ObstacleControl)
FIELDS(ObstaclesController)

void ObstacleControl::Init(const ObstaclePoint& point) {
    data = point;
    parent = Object().Parent();
    Reset();
}

void ObstacleControl::Reset() {
    constexpr float Ahead = 0.0001f;
    const Trajectory& centre = *TrajectoryController::Instance()->CentralTrajectory();
    Vector3 place = centre.GetPointAtTime(data.time);
    Quaternion road = LookRotation(centre.GetPointAtTime(data.time + Ahead) - place);
    if (Object().Parent() != parent.Get()) Object().SetParent(parent.Get(), true);
    Object().SetActive(true);
    Object().Get<Animator>().SetInteger("state", 0);
    Object().SetPosition(place + road * data.offsetPos);
    Object().SetRotation(road * Euler(data.angles));
    for (auto* collider : Object().FindAll<Collider>(true)) collider->SetEnabled(true);
}

void ObstacleControl::Crash(int state, SceneObject& by) {
    Object().SetParent(&by, true);
    Object().Get<Animator>().SetInteger("state", state);
    if (auto* collider = FindInChildren<Collider>()) collider->SetEnabled(false);
}

void ObstaclesController::Init(const RaceData& race) {
    std::string file =
        ResourcesManager::ToPath("Trajectories/{0}/{1}/{2}", race.Track->Scene, race.Track->Road, "obstacles");
    if (race.Track->ObstaclesSet.empty() || !Resources::Find(ResourceKind::Data, file)) return;
    auto data = ReadJsonFile<ObstaclesData>(file);
    for (const ObstaclePoint& point : PointsOf(data.obstaclePoints, data.obstacleVariants, race.Track->ObstaclesSet)) {
        SceneObject& obstacle =
            ResourcesManager::InstantiateCachePrefab(Object(), "Prefabs/TrackObjects/{0}", point.obstacleId);
        obstacle.tag = Tags::OBSTACLES;
        obstacle.layer = Layers::OBSTACLES;
        obstacleList.push_back(obstacle.Get<ObstacleControl>());
        obstacleList.back()->Init(point);
    }
}

void ObstaclesController::Reset() {
    for (auto& obstacle : obstacleList) obstacle->Reset();
}

}  // namespace Game
