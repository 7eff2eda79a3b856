#include "tools/roads/Replays.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "tools/roads/Random.h"

namespace Tools {

namespace {

enum Action { DownLeft, UpLeft, DownRight, UpRight, TapNitro, TapDriftRight, TapModeOff, TapDriftLeft };

struct Style {
    const char* name;
    int lane, leftmost, rightmost;
    const char* traffic = "";  // the set to drive around
    const char* obstacles = "";
    bool drifts = false, wanders = true;
    float patience = 1;  // most begin with nitro; some wait so many times as long
};

constexpr Style Styles[] = {
    {"lane_2_to_all_00", 2, 1, 4},
    {"lane_2_to_all_01", 2, 1, 4},
    {"lane_3_to_all_00", 3, 1, 4},
    {"lane_3_to_all_01", 3, 1, 4},
    {"lane_3_to_all_02", 3, 1, 4, "", "", false, true, 5},
    {"lane_4_to_all_00", 4, 1, 4},
    {"lane_4_to_all_01", 4, 1, 4},
    {"lane_3_to_34_00", 3, 3, 4, "opposite_in_lanes_12"},
    {"lane_3_to_34_01", 3, 3, 4, "opposite_in_lanes_12"},
    {"lane_4_to_34_00", 4, 3, 4, "opposite_in_lanes_12"},
    {"lane_4_to_34_01", 4, 3, 4, "opposite_in_lanes_12"},
    {"lane_3_to_all_with_traffic_in_all_00", 3, 1, 4, "all_lanes_00", "", false, true, 2.2f},
    {"lane_3_to_all_with_traffic_in_all_01", 3, 1, 4, "all_lanes_01", "", false, true, 1.4f},
    {"lane_3_to_all_with_traffic_in_all_02", 3, 1, 4, "all_lanes_02"},
    {"lane_4_to_all_with_traffic_in_all_02", 4, 1, 4, "all_lanes_02"},
    {"lane_1_race_01", 1, 1, 4, "", "var1", false, true, 4},
    {"lane_2_race_01", 2, 1, 4, "", "var1", false, true, 4},
    {"lane_3_race_01", 3, 1, 4, "", "var1", false, true, 4},
    {"lane_4_race_01", 4, 1, 4, "", "var1", false, true, 4},
    {"drift_00", 3, 3, 3, "", "", true, false},
    {"nitro_01", 3, 3, 3, "", "", false, false},
    {"nitro_02", 3, 3, 3, "", "", false, false},
    {"nitro_03", 3, 3, 3, "", "", false, false},
};

// A car at full speed needs this way for one lane; it holds the wheel all along it.
constexpr float LaneChange = 28, Speed = 46;

struct Hurdle {
    float at;
    int lane;
};

class Driver {
public:
    Driver(const RoadPlan& plan, const Style& style, uint32_t seed)
        : plan(plan), style(style), random(seed), lane(style.lane) {
        for (auto& set : plan.traffic)
            if (set.name == style.traffic)
                for (auto& car : set.items) hurdles.push_back({Meeting(car), car.lane});
        for (auto& set : plan.obstacles)
            if (set.name == style.obstacles)
                for (auto& thing : set.items) hurdles.push_back({thing.at, static_cast<int>(thing.lane + 0.5f)});
    }

    nlohmann::json Drive() {
        float next = plan.start + random.Range(60, 260), last = plan.finish - 60;
        for (float at = plan.start + 20; at < last; at += 10) {
            bool blocked = Blocked(lane, at, at + 95);
            if (!blocked && (!style.wanders || at < next)) continue;
            int way = Way(at, blocked);
            if (way == 0) continue;
            Add(at, way < 0 ? DownLeft : DownRight), Add(at + LaneChange, way < 0 ? UpLeft : UpRight);
            lane += way, at += LaneChange, next = at + random.Range(130, 340);
        }
        if (style.drifts) Drift();
        Nitro();
        std::stable_sort(actions.begin(), actions.end(), [](auto& a, auto& b) { return a.first < b.first; });
        nlohmann::json list = nlohmann::json::array();
        for (auto& [at, action] : actions) list.push_back({{"time", at / plan.length}, {"action", action}});
        return list;
    }

private:
    void Add(float at, Action action) { actions.push_back({at, action}); }

    // Traffic sets off when the first racer passes its starter.
    float Meeting(const TrafficCar& car) const {
        float from = car.starter < 0 ? plan.start : plan.starters.at(car.starter);
        return car.at + car.speed * std::max(0.f, car.at - from) / (Speed - car.speed);
    }

    bool Blocked(int other, float from, float to) const {
        return std::any_of(hurdles.begin(), hurdles.end(),
                           [&](const Hurdle& h) { return h.lane == other && h.at > from - 20 && h.at < to; });
    }

    int Way(float at, bool blocked) {
        int first = random.Chance(0.5f) ? 1 : -1;
        for (int way : {first, -first}) {
            int other = lane + way;
            if (other < style.leftmost || other > style.rightmost) continue;
            if (!Blocked(other, at, at + (blocked ? 100 : 160))) return way;
        }
        return 0;
    }

    void Drift() {
        for (auto& bend : plan.bends) {
            float from = bend.at + bend.length * 0.28f, to = bend.at + bend.length * 0.72f;
            if (from < plan.start + 60 || to > plan.finish) continue;
            bool right = bend.angle > 0;
            Add(from, right ? TapDriftRight : TapDriftLeft);
            Add(from + 4, right ? DownRight : DownLeft), Add(to, right ? UpRight : UpLeft);
        }
    }

    void Nitro() {
        if (style.drifts) return;
        float first = random.Range(15, 55) * style.patience;
        for (float at = plan.start + first; at < plan.finish - 150; at += random.Range(480, 720)) Add(at, TapNitro);
    }

    const RoadPlan& plan;
    const Style& style;
    Random random;
    int lane;
    std::vector<Hurdle> hurdles;
    std::vector<std::pair<float, Action>> actions;
};

void Write(const std::string& file, const nlohmann::json& list) {
    std::ofstream out(file);
    out << list.dump() << "\n";
    if (!out.flush()) throw std::runtime_error("can't write " + file);
}

}  // namespace

void WriteReplays(const RoadPlan& plan, const std::string& folder) {
    uint32_t seed = plan.seed * 1000;
    for (auto& style : Styles) Write(folder + "/" + style.name + ".json", Driver(plan, style, ++seed).Drive());
    // In the first race the car shows a change of lanes by itself, before it hands over the wheel.
    auto action = [&](float at, Action what) { return nlohmann::json{{"time", at / plan.length}, {"action", what}}; };
    constexpr float SlowLaneChange = 18;
    float there = plan.start + 70, back = there + 95;
    Write(folder + "/lane_3_tutorial.json", {action(there, DownRight), action(there + SlowLaneChange, UpRight),
                                             action(back, DownLeft), action(back + SlowLaneChange, UpLeft)});
}

}  // namespace Tools
