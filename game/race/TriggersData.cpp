#include "game/race/TriggersData.h"

namespace Game {

FIELDS(RoadTrigger, time, size)
FIELDS(StartRoadTrigger)
FIELDS(FinishRoadTrigger)
FIELDS(BotNichtRoadTrigger, botId, weightDifferece, parametersDifference)
FIELDS(BrakeCarRoadTrigger, resultSpeed)
FIELDS(PlayerDriftRoadTrigger, TrackDirection)
FIELDS(PrizeRoadTrigger, offsetPos)
FIELDS(CheckpointVariant, name)
FIELDS(CheckpointRoadTrigger, offsetPos, prefabName, variant)
FIELDS(TrafficRoadTrigger, producer)
FIELDS(TutorialRoadTrigger, id)
FIELDS(HomeStretchRoadTrigger)
FIELDS(BotNitroRoadTrigger, botId)
FIELDS(TriggersData, (startRoadTrigger, Json("start")), (finishRoadTrigger, Json("finish")),
       (botNichtRoadTriggers, Json("botNicht")), (brakeCarRoadTriggers, Json("brakeZone")),
       (playerNitroRoadTriggers, Json("playerNitro")), (playerDriftRoadTriggers, Json("playerDrift")),
       (prizeRoadTriggers, Json("prize")), checkpointVariants, (checkpointRoadTriggers, Json("checkpoint")),
       (trafficRoadTriggers, Json("traffic")), (tutorialRoadTriggers, Json("tutorial")))

}  // namespace Game
