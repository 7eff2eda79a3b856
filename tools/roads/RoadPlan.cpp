#include "tools/roads/RoadPlan.h"

#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "tools/common/Keys.h"

namespace Tools {

using Json = nlohmann::ordered_json;

READ_OPTIONAL_KEYS(Bend, at, length, angle)
READ_OPTIONAL_KEYS(HeightMark, at, height)
READ_OPTIONAL_KEYS(Land, from, left, right)
READ_OPTIONAL_KEYS(Landmark, what, at, sideways, turn)
READ_OPTIONAL_KEYS(TrafficCar, lane, at, speed, starter)
READ_OPTIONAL_KEYS(Obstacle, object, at, lane, turn, type)
READ_OPTIONAL_KEYS(Prize, at, lane)
READ_OPTIONAL_KEYS(Zone, at, length, speed)
READ_OPTIONAL_KEYS(TutorialStep, at, id)
READ_OPTIONAL_KEYS(BotSwitch, at, bot, weight, parameters)

template <class T>
static void from_json(const Json& json, std::vector<Variant<T>>& to) {
    for (auto& [name, items] : json.items()) to.push_back({name, items.template get<std::vector<T>>()});
}

static RoadPlan Read(const Json& json) {
    RoadPlan plan;
    Keys keys(json);
    auto read = [&](const char* key, auto& value) { keys.Need(key, value); };
    read("scene", plan.scene);
    read("road", plan.road);
    read("seed", plan.seed);
    read("length", plan.length);
    std::array<float, 2> place{};
    read("place", place);
    plan.place = {place[0], place[1]};
    read("heading", plan.heading);
    keys.May("reflection", plan.reflection);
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
    keys.RefuseOthers();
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
