#include "tools/roads/RoadPlan.h"

#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

namespace Tools {

using Json = nlohmann::ordered_json;

// A key that nobody knows is a typing mistake; it must not pass in silence.
#define READ(Type, ...)                                                                      \
    static void from_json(const Json& json, Type& to) {                                      \
        size_t known = 0;                                                                    \
        auto read = [&](const char* key, auto& value) {                                      \
            if (json.contains(key)) ++known, json.at(key).get_to(value);                     \
        };                                                                                   \
        __VA_ARGS__                                                                          \
        if (known != json.size()) throw std::runtime_error("unknown key in " + json.dump()); \
    }

READ(Bend, read("at", to.at); read("length", to.length); read("angle", to.angle);)
READ(HeightMark, read("at", to.at); read("height", to.height);)
READ(Land, read("from", to.from); read("left", to.left); read("right", to.right);)
READ(Landmark, read("what", to.what); read("at", to.at); read("sideways", to.sideways); read("turn", to.turn);)
READ(TrafficCar, read("lane", to.lane); read("at", to.at); read("speed", to.speed); read("starter", to.starter);)
READ(Obstacle, read("object", to.object); read("at", to.at); read("lane", to.lane); read("turn", to.turn);
     read("type", to.type);)
READ(Prize, read("at", to.at); read("lane", to.lane);)
READ(Zone, read("at", to.at); read("length", to.length); read("speed", to.speed);)
READ(TutorialStep, read("at", to.at); read("id", to.id);)
READ(BotSwitch, read("at", to.at); read("bot", to.bot); read("weight", to.weight); read("parameters", to.parameters);)

template <class T>
static void from_json(const Json& json, std::vector<Variant<T>>& to) {
    for (auto& [name, items] : json.items()) to.push_back({name, items.template get<std::vector<T>>()});
}

static RoadPlan Read(const Json& json) {
    RoadPlan plan;
    std::set<std::string> unknown;
    for (auto& [key, value] : json.items()) unknown.insert(key);
    auto read = [&](const char* key, auto& value) {
        if (!unknown.erase(key)) throw std::runtime_error("\"" + std::string(key) + "\" is missing");
        json.at(key).get_to(value);
    };
    read("scene", plan.scene);
    read("road", plan.road);
    read("seed", plan.seed);
    read("length", plan.length);
    std::array<float, 2> place{};
    read("place", place);
    plan.place = {place[0], place[1]};
    read("heading", plan.heading);
    if (json.contains("reflection")) read("reflection", plan.reflection);
    read("bends", plan.bends);
    read("heights", plan.heights);
    read("land", plan.land);
    read("gantries", plan.gantries);
    read("landmarks", plan.landmarks);
    read("lamps", plan.lamps);
    read("water", plan.water);
    read("start", plan.start);
    read("finish", plan.finish);
    read("prizes", plan.prizes);
    read("nitroHints", plan.nitroHints);
    read("brakeZones", plan.brakeZones);
    read("botSwitches", plan.botSwitches);
    read("tutorial", plan.tutorial);
    read("starters", plan.starters);
    read("checkpoints", plan.checkpoints);
    read("traffic", plan.traffic);
    read("obstacles", plan.obstacles);
    if (!unknown.empty()) throw std::runtime_error("unknown key \"" + *unknown.begin() + "\"");
    if (plan.heights.size() < 2 || plan.land.empty()) throw std::runtime_error("heights and land are needed");
    return plan;
}

// What a race would pass over in silence, or break at.
static void Check(const RoadPlan& plan, const std::filesystem::path& things) {
    auto check = [](bool isRight, const std::string& what) {
        if (!isRight) throw std::runtime_error(what);
    };
    auto checkPlace = [&](float at, float lane, const std::string& what) {
        check(at >= 0 && at <= plan.length && lane > 0.5f && lane < 4.5f,
              what + " at " + std::to_string(std::lround(at)) + " is beside the road");
    };
    check(plan.start < plan.finish && plan.finish < 0.95f * plan.length,
          "the finish must lie behind the start and before 95 % of the length");
    for (size_t i = 0; i < plan.land.size(); ++i) {
        const Land& land = plan.land[i];
        if (land.left != "bridge" && land.right != "bridge") continue;
        auto isPier = [](float at) { return std::fmod(at + 320, 100.f) == 0; };
        check(land.left == land.right && isPier(land.from) &&
                  (i + 1 == plan.land.size() || isPier(plan.land[i + 1].from)),
              "the bridge at " + std::to_string(std::lround(land.from)) +
                  " must have both sides, and begin and end at -320 plus a multiple of 100");
    }
    for (auto& prize : plan.prizes) checkPlace(prize.at, prize.lane, "a prize");
    for (auto& set : plan.checkpoints)
        for (auto& place : set.items) checkPlace(place.at, place.lane, "a checkpoint of \"" + set.name + "\"");
    for (auto& set : plan.traffic)
        for (auto& car : set.items) {
            const std::string what = "a car of \"" + set.name + "\"";
            checkPlace(car.at, static_cast<float>(car.lane), what);
            check(car.starter < static_cast<int>(plan.starters.size()),
                  what + " waits for the starter " + std::to_string(car.starter) + ", which isn't there");
        }
    for (auto& set : plan.obstacles)
        for (auto& thing : set.items) {
            checkPlace(thing.at, thing.lane, "an obstacle of \"" + set.name + "\"");
            check(std::filesystem::exists(things / (thing.object + ".xml")),
                  "unknown obstacle \"" + thing.object + "\"");
        }
}

RoadPlan RoadPlan::Load(const std::string& file) {
    std::ifstream in(file);
    RoadPlan plan = Read(Json::parse(in, nullptr, true, true));
    Check(plan, std::filesystem::path(file).parent_path() / "../Prefabs/TrackObjects");
    return plan;
}

}  // namespace Tools
