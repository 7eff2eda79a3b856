#include "tools/roads/RoadPlan.h"

#include <fstream>
#include <nlohmann/json.hpp>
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
static std::vector<Variant<T>> Variants(const Json& json, const char* key) {
    std::vector<Variant<T>> result;
    if (json.contains(key))
        for (auto& [name, items] : json.at(key).items()) {
            Variant<T> variant{name, {}};
            items.get_to(variant.items);
            result.push_back(std::move(variant));
        }
    return result;
}

static RoadPlan Read(const Json& json) {
    RoadPlan plan;
    plan.scene = json.at("scene");
    plan.road = json.at("road");
    plan.seed = json.at("seed");
    plan.length = json.at("length");
    plan.place = {json.at("place").at(0), json.at("place").at(1)};
    plan.heading = json.at("heading");
    json.at("bends").get_to(plan.bends);
    json.at("heights").get_to(plan.heights);
    json.at("land").get_to(plan.land);
    json.at("gantries").get_to(plan.gantries);
    json.at("landmarks").get_to(plan.landmarks);
    json.at("lamps").get_to(plan.lamps);
    json.at("water").get_to(plan.water);
    json.at("start").get_to(plan.start);
    json.at("finish").get_to(plan.finish);
    json.at("prizes").get_to(plan.prizes);
    json.at("nitroHints").get_to(plan.nitroHints);
    json.at("brakeZones").get_to(plan.brakeZones);
    json.at("botSwitches").get_to(plan.botSwitches);
    json.at("tutorial").get_to(plan.tutorial);
    json.at("starters").get_to(plan.starters);
    plan.checkpoints = Variants<Prize>(json, "checkpoints");
    plan.traffic = Variants<TrafficCar>(json, "traffic");
    plan.obstacles = Variants<Obstacle>(json, "obstacles");
    if (plan.heights.size() < 2 || plan.land.empty()) throw std::runtime_error("heights and land are needed");
    return plan;
}

RoadPlan RoadPlan::Load(const std::string& file) {
    try {
        std::ifstream in(file);
        return Read(Json::parse(in, nullptr, true, true));
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

}  // namespace Tools
