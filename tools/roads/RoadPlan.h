#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Math.h"

// What a person writes about a road (content/Roads/*.json). All places are metres along the centre line, counted
// from its first point; lanes are 1 to 4 from left to right.
namespace Tools {

struct Bend {
    float at = 0, length = 0;
    float angle = 0;  // degrees that the road turns in all; right is positive
};

struct HeightMark {
    float at = 0, height = 0;
};

// What lies beside the road from here on: "sea", "town", "hills", "valley", "meadow", "forest" or "bridge". Kinds
// change at multiples of 100 m before or after 80 (-320, -220 ... 80, 180 ...) for a bridge; elsewhere anywhere.
struct Land {
    float from = 0;
    std::string left, right;
};

// Something to remember a place by: "wheel", "lighthouse", "boat", "turbine", "cabin" or "stand".
struct Landmark {
    std::string what;
    float at = 0, sideways = 0, turn = 0;  // turn: degrees from facing along the road
};

struct TrafficCar {
    int lane = 1;
    float at = 0;
    float speed = 14;  // m/s; below zero the car comes towards the racers
    int starter = -1;  // which starter sets it going; -1: the start signal
};

struct Obstacle {
    std::string object;  // template below Prefabs/TrackObjects
    float at = 0, lane = 1, turn = 180;
    int type = 0;  // how much a hit slows a car: 0 least, 2 most
};

struct Prize {
    float at = 0, lane = 1;
};

struct Zone {
    float at = 0, length = 0, speed = 0;
};

struct TutorialStep {
    float at = 0;
    int id = 0;
};

struct BotSwitch {
    float at = 0;
    int bot = 0;
    float weight = 1, parameters = 1;
};

template <class T>
struct Variant {  // the first one is in every race
    std::string name;
    std::vector<T> items;
};

struct RoadPlan {
    std::string scene, road;
    uint32_t seed = 1;
    float length = 2200;
    Engine::Vector2 place{0};  // x and z of the first point
    float heading = 0;         // degrees, 0 towards z
    std::string reflection;    // "Hills": what cars mirror, in place of houses and street lamps
    std::vector<Bend> bends;
    std::vector<HeightMark> heights;
    std::vector<Land> land;
    std::vector<float> gantries;
    std::vector<Landmark> landmarks;
    std::vector<Zone> lamps;  // where lamps stand besides towns, coasts and bridges
    float water = -3.2f;      // height of the sea or the lakes

    float start = 143, finish = 2090;
    std::vector<Prize> prizes;
    std::vector<Zone> nitroHints, brakeZones;
    std::vector<BotSwitch> botSwitches;
    std::vector<TutorialStep> tutorial;
    std::vector<float> starters;
    std::vector<Variant<Prize>> checkpoints;
    std::vector<Variant<TrafficCar>> traffic;
    std::vector<Variant<Obstacle>> obstacles;

    static RoadPlan Load(const std::string& file);  // throws when something is missing or out of place
};

}  // namespace Tools
