#pragma once

#include "engine/core/ValueTypes.h"
#include "game/car/RoadTriggers.h"

// The file "data" of a road: where along its centre line things are.
namespace Game {

struct RoadTrigger {
    float time = 0;           // 0..1 on the centre line
    Vector3 size{35, 25, 5};  // metres across, up and along
    TYPE(RoadTrigger)
};

struct StartRoadTrigger : RoadTrigger {
    StartRoadTrigger() : RoadTrigger{0.065f, {35, 1, 1}} {}
    TYPE(StartRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct FinishRoadTrigger : RoadTrigger {
    FinishRoadTrigger() : RoadTrigger{0.95f} {}
    TYPE(FinishRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct BotNichtRoadTrigger : RoadTrigger {
    int botId = 0;
    float weightDifferece = 1, parametersDifference = 1;
    TYPE(BotNichtRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct BrakeCarRoadTrigger : RoadTrigger {
    float resultSpeed = 0;
    TYPE(BrakeCarRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct PlayerDriftRoadTrigger : RoadTrigger {
    Sides TrackDirection = Sides::left;
    TYPE(PlayerDriftRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct PrizeRoadTrigger : RoadTrigger {
    Vector3 offsetPos{0};  // in the world's directions
    TYPE(PrizeRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct CheckpointVariant {
    std::string name;
    TYPE(CheckpointVariant)
};
struct CheckpointRoadTrigger : RoadTrigger {
    Vector3 offsetPos{0};
    std::string prefabName = "Checkpoint";
    int variant = 0;  // which of the variants it belongs to
    TYPE(CheckpointRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct TrafficRoadTrigger : RoadTrigger {  // sets traffic off
    TriggerProducer producer = TriggerProducer::any;
    TYPE(TrafficRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct TutorialRoadTrigger : RoadTrigger {
    int id = 0;
    TYPE(TutorialRoadTrigger)
    using TypeBase = RoadTrigger;
};

// Marks that roads don't have yet.
struct HomeStretchRoadTrigger : RoadTrigger {
    TYPE(HomeStretchRoadTrigger)
    using TypeBase = RoadTrigger;
};
struct BotNitroRoadTrigger : RoadTrigger {
    int botId = 0;
    TYPE(BotNitroRoadTrigger)
    using TypeBase = RoadTrigger;
};

struct TriggersData {
    StartRoadTrigger startRoadTrigger;
    FinishRoadTrigger finishRoadTrigger;
    List<BotNichtRoadTrigger> botNichtRoadTriggers;
    List<BrakeCarRoadTrigger> brakeCarRoadTriggers;
    List<RoadTrigger> playerNitroRoadTriggers;
    List<PlayerDriftRoadTrigger> playerDriftRoadTriggers;
    List<PrizeRoadTrigger> prizeRoadTriggers;
    List<CheckpointVariant> checkpointVariants;
    List<CheckpointRoadTrigger> checkpointRoadTriggers;
    List<TrafficRoadTrigger> trafficRoadTriggers;
    List<TutorialRoadTrigger> tutorialRoadTriggers;
    TYPE(TriggersData)
};

}  // namespace Game
