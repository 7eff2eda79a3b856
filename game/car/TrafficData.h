#pragma once

#include <algorithm>

#include "engine/core/ValueTypes.h"
#include "game/Game.h"

// The files "traffic" and "obstacles" of a road: what stands and drives there. What is of variant 0 is there in every
// race, the rest only in races that name its variant.
namespace Game {

enum class TrafficDirection { Opposite = -1, Passing = 1 };
ENUM(TrafficDirection)
enum class ObstacleType { Type1, Type2, Type3 };  // how much a hit slows cars down
ENUM(ObstacleType)

struct RoadVariant {
    std::string name;
    TYPE(RoadVariant)
};

struct TrafficPoint {
    int triggerId = -1;  // what sets it off; -1: the green light
    int variant = 0;
    std::string trafficId;  // of its TrafficConfig, in debug mode
    std::string trajectoryId = "lane_1";
    float time = 0;  // on that lane
    TrafficDirection direction = TrafficDirection::Passing;
    float speed = 10;                                                                 // m/s
    bool frontPrize = false, rearPrize = false, leftPrize = true, rightPrize = true;  // sides that count as slalom
    TYPE(TrafficPoint)
};
struct TrafficData {
    List<RoadVariant> trafficVariants;
    List<TrafficPoint> trafficPoints;
    TYPE(TrafficData)
};

struct ObstaclePoint {
    int variant = 0;
    std::string obstacleId;     // of its template
    float time = 0;             // on the centre line
    Vector3 offsetPos{0};       // to the right, up and along the road
    Vector3 angles{0, 180, 0};  // against the road
    ObstacleType type = ObstacleType::Type1;
    TYPE(ObstaclePoint)
};
struct ObstaclesData {
    List<RoadVariant> obstacleVariants;
    List<ObstaclePoint> obstaclePoints;
    TYPE(ObstaclesData)
};

// The first of that name; -1 without one.
template <class Variant>
int VariantOf(const List<Variant>& variants, const std::string& name) {
    auto found = std::ranges::find(variants, name, &Variant::name);
    return found == variants.end() ? -1 : static_cast<int>(found - variants.begin());
}

// Those that are there in a race with this variant.
template <class Point>
List<Point> PointsOf(const List<Point>& points, const List<RoadVariant>& variants, const std::string& name) {
    const int selected = VariantOf(variants, name);
    List<Point> present;
    for (const Point& point : points)
        if (point.variant == 0 || point.variant == selected) present.push_back(point);
    return present;
}

}  // namespace Game
