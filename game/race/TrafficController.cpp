#include "game/race/TrafficController.h"

#include "engine/files/JsonFile.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(TrafficController)

void TrafficController::Init(const RaceData& race) {
    std::string file = ResourcesManager::ToPath(Config::TRAJECTORY_URI, race.Track->Scene, race.Track->Road, "traffic");
    if (race.Track->TrafficSet.empty() || !Resources::Find(ResourceKind::Data, file)) return;
    auto data = ReadJsonFile<TrafficData>(file);
    auto& kinds = GlobalData::Configurations->Traffic;
    for (const TrafficPoint& point : PointsOf(data.trafficPoints, data.trafficVariants, race.Track->TrafficSet)) {
        Ptr<TrafficConfig> kind;
        if (GlobalData::IsDebug) kind = First(kinds, [&](auto& entry) { return entry.id == point.trafficId; });
        if (!kind) kind = Extensions::GetRandom(kinds);
        SceneObject& car = ResourcesManager::InstantiateCachePrefab(Object(), "Prefabs/Traffic/{0}", kind->prefab);
        trafficList.push_back(car.Get<TrafficCarControl>());
        trafficList.back()->Init(point);
    }
}

void TrafficController::Reset() {
    for (auto& car : trafficList) car->Reset();
}
void TrafficController::HideAllTraffic() {
    for (auto& car : trafficList) car->Deactivate();
}

}  // namespace Game
