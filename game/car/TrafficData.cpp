#include "game/car/TrafficData.h"

namespace Game {

ENUM_VALUES(TrafficDirection, Opposite, Passing)
ENUM_VALUES(ObstacleType, Type1, Type2, Type3)
FIELDS(RoadVariant, name)
FIELDS(TrafficPoint, triggerId, variant, trafficId, trajectoryId, time, direction, speed, frontPrize, rearPrize,
       leftPrize, rightPrize)
FIELDS(TrafficData, trafficVariants, (trafficPoints, Json("traffic")))
FIELDS(ObstaclePoint, variant, obstacleId, time, offsetPos, angles, type)
FIELDS(ObstaclesData, obstacleVariants, (obstaclePoints, Json("obstacles")))

}  // namespace Game
