#include "game/race/ObstaclesController.h"

#include "engine/files/JsonFile.h"
#include "game/data/Config.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(ObstaclesController)

void ObstaclesController::Init(const RaceData& race) {
    std::string file =
        ResourcesManager::ToPath(Config::TRAJECTORY_URI, race.Track->Scene, race.Track->Road, "obstacles");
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
