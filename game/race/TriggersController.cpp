#include "game/race/TriggersController.h"

#include <set>

#include "engine/core/Random.h"
#include "engine/files/JsonFile.h"
#include "game/car/RoadTriggers.h"
#include "game/car/TrafficData.h"
#include "game/car/TrajectoryController.h"
#include "game/data/Config.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(TriggersController)

namespace {
const Trajectory& Centre() { return *TrajectoryController::Instance()->CentralTrajectory(); }
}  // namespace

void TriggersController::Init(const RaceData& race) {
    triggersData = ReadJsonFile<TriggersData>(
        ResourcesManager::ToPath(Config::TRAJECTORY_URI, race.Track->Scene, race.Track->Road, "data"));
    AddFinish();
    AddZones(race);
    AddPrizes(race);
    AddNitroLanes(race);
    AddCheckpoints(race);
    for (int i = 0; auto& record : triggersData.trafficRoadTriggers) {
        auto& trigger = Add<TrafficTrigger>("TrafficTrigger_", i, Tags::TRAFFIC, record);
        trigger.id = i++;
        trigger.producer = record.producer;
    }
    SwitchBorders(race.Track->Road);
    if (!race.IsTutorialEnabled) return;
    for (int i = 0; auto& record : triggersData.tutorialRoadTriggers)
        Add<TutorialTrigger>("TutorialTrigger_", i++, Tags::TUTORIAL, record).id = record.id;
}

void TriggersController::Reset() {
    for (auto& trigger : triggersList)
        if (trigger) trigger->SetActive(true);
}

SceneObject& TriggersController::Place(const std::string& name, const char* tag, const Trajectory& line,
                                       const RoadTrigger& trigger, Vector3 offset) {
    constexpr float Ahead = 0.0001f;
    SceneObject& box = SceneObject::Make(name, &Object());
    box.tag = tag;
    box.layer = Layers::TRIGGERS;
    Vector3 place = line.GetPointAtTime(trigger.time);
    box.SetPosition(place + offset);
    box.SetRotation(LookRotation(line.GetPointAtTime(trigger.time + Ahead) - place));
    auto& collider = box.Add<BoxCollider>();
    collider.size = trigger.size;
    collider.isTrigger = true;
    return box;
}

template <class T, class Record>
T& TriggersController::Add(const char* name, int index, const char* tag, const Record& record, Vector3 offset) {
    SceneObject& box = Place(name + std::to_string(index), tag, Centre(), record, offset);
    triggersList.push_back(box);
    return box.Add<T>();
}

void TriggersController::AddFinish() {
    const FinishRoadTrigger& finish = triggersData.finishRoadTrigger;
    SceneObject& line = Place("PositionFinishTrigger", Tags::FINISH_POINT, Centre(), finish);
    SceneObject& model = ResourcesManager::InstantiatePrefab(line, "Prefabs/TrackObjects/Finish");
    model.SetPosition(line.Position());
    model.SetRotation(line.Rotation());
    model.SetLocalScale({finish.size.x - 4, finish.size.y * 0.65f, finish.size.z});
    triggersList.push_back(model);
    for (float side : {-0.5f, 0.5f}) {
        SceneObject& barrel = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/TrackObjects/FinishBarrel");
        barrel.name = side < 0 ? "BarrelLeft" : "BarrelRight";
        barrel.SetPosition(Centre().GetPointWithOffsetByTime(finish.time, side * finish.size.x));
        barrel.SetParent(&line, true);
    }
}

void TriggersController::AddZones(const RaceData& race) {
    if (race.Track->BotParametersTrigger)
        for (int i = 0; auto& record : triggersData.botNichtRoadTriggers) {
            auto& trigger = Add<BotNichtTrigger>("BotNichtTrigger_", i++, Tags::NICHT, record);
            trigger.botId = record.botId;
            trigger.weightDifferece = record.weightDifferece;
            trigger.parametersDifference = record.parametersDifference;
        }
    for (int i = 0; auto& record : triggersData.brakeCarRoadTriggers)
        Add<BrakeTrigger>("BrakeTrigger_", i++, Tags::UNTAGGED, record).resultSpeed = record.resultSpeed;
    for (int i = 0; auto& record : triggersData.playerNitroRoadTriggers)
        Add<PlayerHintTrigger>("PlayerNitroTrigger_", i++, Tags::NITRO, record);
    for (int i = 0; auto& record : triggersData.playerDriftRoadTriggers)
        Add<PlayerHintTrigger>("PlayerDriftTrigger_", i++, Tags::DRIFT, record).TrackDirection =
            static_cast<int>(record.TrackDirection);
}

// On as many of the road's places as there are prizes, from any of them on.
void TriggersController::AddPrizes(const RaceData& race) {
    auto& places = triggersData.prizeRoadTriggers;
    int count = std::min(places.Count(), race.BonusPrizes.Count());
    int place = Random::Range(0, places.Count());
    for (int i = 0; i < count; ++i, place = (place + 1) % places.Count()) {
        const PrizeRoadTrigger& record = places[static_cast<size_t>(place)];
        auto& trigger = Add<PrizeTrigger>("PrizeTrigger_", place, Tags::PRIZE, record, record.offsetPos);
        trigger.prize = race.BonusPrizes[static_cast<size_t>(i)];
        trigger.Init();
    }
}

void TriggersController::AddNitroLanes(const RaceData& race) {
    auto* trajectories = TrajectoryController::Instance();
    trajectories->LoadTrajectories();
    List<Ptr<Trajectory>> lanes = trajectories->LaneTrajectories();
    float start = triggersData.startRoadTrigger.time, finish = triggersData.finishRoadTrigger.time;
    for (int i = 0; const NitroLane& item : race.NitroLaneItems) {
        int index = i++;
        RoadTrigger record{.size = item.size};
        record.time = Lerp(start, finish, item.timeCenterLane) +
                      item.distance * (static_cast<float>(item.pointsInLane) * -0.5f) +
                      item.distance * static_cast<float>(item.indexInLane);
        if (record.time >= finish) continue;
        const Trajectory& lane = *lanes[static_cast<size_t>(Clamp(item.lane, 0, lanes.Count() - 1))];
        Place("NitroLaneTrigger_" + std::to_string(index), Tags::PRIZE, lane, record)
            .Add<NitroLaneTrigger>()
            .Init(item);
    }
}

void TriggersController::AddCheckpoints(const RaceData& race) {
    const int selected = VariantOf(triggersData.checkpointVariants, race.Track->CheckpointSet);
    for (int i = 0; auto& record : triggersData.checkpointRoadTriggers)
        if (record.variant == selected)
            Add<CheckpointTrigger>("CheckpointTrigger_", i++, Tags::CHECKPOINT, record, record.offsetPos).Init();
}

void TriggersController::SwitchBorders(const std::string& road) {
    std::set<std::string> own;
    for (const char* kind : {"_colliderL", "_colliderR", "_hitcolliderL", "_hitcolliderR"}) own.insert(road + kind);
    for (const char* tag : {Tags::ROAD_BORDER_LEFT, Tags::ROAD_BORDER_RIGHT})
        for (SceneObject* border : Scenes::FindTagged(tag)) border->SetActive(own.contains(border->name));
}

}  // namespace Game
