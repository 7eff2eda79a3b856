/*
 * Turns a road plan and its sampled line into the files of one track folder: six lines of points
 * saved as trajectories, and three JSON records. Both kinds rest on the same count of points: a
 * place in metres becomes, through Time, a share of that count, so the road's end gives (Points -
 * 1) / Points, just under 1. Records only reads the plan and the line. WriteTrackFiles drives it
 * all in sequence, and a failed write throws, which leaves the files written before it in place.
 */
#include "tools/roads/TrackFiles.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "game/car/TrajectorySerializer.h"
#include "tools/roads/Random.h"

namespace Tools {

using namespace Engine;
using Json = nlohmann::ordered_json;

namespace {

// The folder must exist already, since a stream doesn't create it. Binary mode keeps line ends and
// trajectory bytes unchanged on Windows. A file that couldn't be opened is caught by the flush
// too, because the stream keeps its failed state until then.
void Write(const std::string& file, const std::string& bytes) {
    std::ofstream out(file, std::ios::binary);
    out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!out.flush()) throw std::runtime_error("can't write " + file);
}

void WriteLine(const std::string& file, const List<Vector3>& points) {
    Write(file, Game::TrajectorySerializer::WriteTrajectory(points));
}

// Each line gets the same number of points, so one index means the same place along the road in
// all of them.
List<Vector3> Beside(const RoadLine& line, float sideways) {
    List<Vector3> points(RoadLine::Points);
    for (int i = 0; i < RoadLine::Points; ++i) points[i] = line.Point(i, sideways);
    return points;
}

// The body rolls by 75 degrees for each metre of height here: 0 to 1.5 degrees, a new bump every few metres.
List<Vector3> Roughness(const RoadLine& line, uint32_t seed) {
    // Only y is replaced below; x and z stay those of the centre line.
    List<Vector3> points = Beside(line, 0);
    // There is one gap fewer than there are points, so the last point falls exactly on the road's
    // end.
    float step = line.Length() / (RoadLine::Points - 1);
    for (int i = 0; i < RoadLine::Points; ++i) {
        float along = i * step;
        // Short bumps (3 m) ride on longer ones (19 m), read from different rows of the noise. The
        // clamp holds the sum to 0 to 1, so the height is at most 0.02 m: 75 * 0.02 = 1.5 degrees.
        // Both noises at 0.5 give 0.01 m, or 0.75 degrees.
        points[i].y =
            0.02f * std::clamp(0.35f * Noise(along / 3, 0.5f, seed) + 0.65f * Noise(along / 19, 7.5f, seed), 0.f, 1.f);
    }
    return points;
}

Json Vector(Vector3 v) { return {{"x", v.x}, {"y", v.y}, {"z", v.z}}; }

// Builds the JSON records. Inside this class List means the member template further down, not the
// list of points used above.
class Records {
public:
    Records(const RoadPlan& plan, const RoadLine& line) : plan(plan), line(line) {}

    Json Triggers() const {
        Json data;
        data["start"] = Trigger(plan.start, {35, 1, 1});
        data["finish"] = Trigger(plan.finish, FinishSize);
        data["botNicht"] = List(plan.botSwitches, [&](const BotSwitch& s) {
            return With(Trigger(s.at, Gate),
                        {{"botId", s.bot}, {"weightDifferece", s.weight}, {"parametersDifference", s.parameters}});
        });
        data["brakeZone"] = List(plan.brakeZones, [&](const Zone& z) {
            return With(Trigger(z.at, {35, 25, z.length}), {{"resultSpeed", z.speed}});
        });
        data["playerNitro"] = List(plan.nitroHints, [&](const Zone& z) { return Trigger(z.at, {35, 25, z.length}); });
        data["playerDrift"] = DriftHints();
        data["prize"] = List(plan.prizes, [&](const Prize& p) { return OnLane(p); });
        data["checkpointVariants"] = Names(plan.checkpoints);
        // Set first, so that a plan without checkpoints still writes an empty list. The variant in
        // each record is an index into checkpointVariants, so both must follow the order of
        // plan.checkpoints.
        data["checkpoint"] = Json::array();
        for (size_t i = 0; i < plan.checkpoints.size(); ++i)
            for (auto& place : plan.checkpoints[i].items)
                data["checkpoint"].push_back(With(OnLane(place), {{"prefabName", "Checkpoint"}, {"variant", i}}));
        data["traffic"] = List(plan.starters, [&](float at) { return With(Trigger(at, Gate), {{"producer", 0}}); });
        data["tutorial"] =
            List(plan.tutorial, [&](const TutorialStep& s) { return With(Trigger(s.at, Gate), {{"id", s.id}}); });
        return data;
    }

    // The sign of the planned speed becomes the direction: -20 is written as direction -1 and
    // speed 20, and zero counts as forward. The lane number names a file that WriteTrackFiles
    // makes, so it has to be 1 to 4.
    Json Traffic() const {
        Json points = Json::array();
        for (size_t i = 0; i < plan.traffic.size(); ++i)
            for (auto& car : plan.traffic[i].items)
                points.push_back({{"triggerId", car.starter},
                                  {"variant", i},
                                  {"trafficId", ""},
                                  {"trajectoryId", "lane_" + std::to_string(car.lane)},
                                  {"time", Time(car.at)},
                                  {"direction", car.speed < 0 ? -1 : 1},
                                  {"speed", std::abs(car.speed)},
                                  {"frontPrize", false},
                                  {"rearPrize", false},
                                  {"leftPrize", true},
                                  {"rightPrize", true}});
        return {{"trafficVariants", Names(plan.traffic)}, {"traffic", points}};
    }

    // The offset holds the plain sideways distance in x and the height in y, whereas OnLane writes
    // the difference of two surface points on all three axes.
    Json Obstacles() const {
        Json points = Json::array();
        for (size_t i = 0; i < plan.obstacles.size(); ++i)
            for (auto& thing : plan.obstacles[i].items)
                points.push_back({{"variant", i},
                                  {"obstacleId", thing.object},
                                  {"time", Time(thing.at)},
                                  {"offsetPos", Vector({LaneCentre(thing.lane), SurfaceDrop(thing), 0})},
                                  {"angles", Vector({0, thing.turn, 0})},
                                  {"type", thing.type}});
        return {{"obstacleVariants", Names(plan.obstacles)}, {"obstacles", points}};
    }

private:
    // The finish arch is 4 m narrower than its trigger and its barrels stand at both ends: they must fit between
    // barrier and houses.
    static constexpr Vector3 FinishSize{24, 25, 5};
    // A pickup is 3.4 m wide and lanes lie 3.5 m apart, so boxes in neighbouring lanes don't
    // overlap.
    static constexpr Vector3 Gate{35, 25, 5}, Pickup{3.4f, 3, 4};
    static constexpr float LongestDriftHint = 140;  // a longer box would stick out of the bend

    // Lanes count from 1: lanes 1 to 4 lie at -5.25, -1.75, 1.75 and 5.25 m, and 2.5 is the middle
    // of the road. The lane files take their offsets from RoadLine::LaneCentres instead, so a new
    // lane width concerns both places.
    static float LaneCentre(float lane) { return (lane - 2.5f) * 3.5f; }

    // Time runs over the points: point k stands at k / count.
    float Time(float along) const { return along / line.Length() * (RoadLine::Points - 1) / RoadLine::Points; }

    // How much higher or lower the surface is at the lane than at the centre, so that a thing
    // stands on a sloping road.
    float SurfaceDrop(const Obstacle& thing) const {
        return line.Surface(thing.at, LaneCentre(thing.lane)).y - line.Surface(thing.at, 0).y;
    }

    Json Trigger(float along, Vector3 size) const { return {{"time", Time(along)}, {"size", Vector(size)}}; }

    Json OnLane(const Prize& place) const {
        // The time marks a point on the centre line; this offset leads from there to the lane,
        // height included.
        Vector3 offset = line.Surface(place.at, LaneCentre(place.lane)) - line.Surface(place.at, 0);
        return With(Trigger(place.at, Pickup), {{"offsetPos", Vector(offset)}});
    }

    Json DriftHints() const {
        Json hints = Json::array();
        for (auto& bend : plan.bends) {
            float middle = bend.at + bend.length / 2;
            // A bend counts by its middle: one that begins before the start still gets a hint if
            // its middle lies on the raced part.
            if (middle < plan.start || middle > plan.finish) continue;
            // The hint covers the inner 60 percent of the bend up to the limit: 200 m give 120 m,
            // while 300 m would give 180 m and are cut to 140 m.
            float length = std::min(LongestDriftHint, bend.length * 0.6f);
            hints.push_back(With(Trigger(middle, {35, 25, length}), {{"TrackDirection", bend.angle < 0 ? -1 : 1}}));
        }
        return hints;
    }

    // The record comes by value, so the caller's own stays as it was. A key found in both takes
    // its value from more.
    static Json With(Json record, const Json& more) {
        record.update(more);
        return record;
    }

    template <class T, class F>
    static Json List(const std::vector<T>& items, F record) {
        // Begins as an array, so no items give [] and not null.
        Json list = Json::array();
        for (auto& item : items) list.push_back(record(item));
        return list;
    }

    template <class T>
    static Json Names(const std::vector<Variant<T>>& variants) {
        return List(variants, [](const Variant<T>& variant) { return Json{{"name", variant.name}}; });
    }

    // Held by reference: plan and line must outlive the Records.
    const RoadPlan& plan;
    const RoadLine& line;
};

}  // namespace

void WriteTrackFiles(const RoadPlan& plan, const RoadLine& line, const std::string& folder) {
    WriteLine(folder + "/center.bytes", Beside(line, 0));
    WriteLine(folder + "/jitter.bytes", Roughness(line, plan.seed));
    for (int lane = 0; lane < 4; ++lane)
        WriteLine(folder + "/lane_" + std::to_string(lane + 1) + ".bytes", Beside(line, RoadLine::LaneCentres[lane]));
    Records records(plan, line);
    // The text is complete before Write opens the file, so an error while building it leaves an
    // older file untouched.
    Write(folder + "/data.json", records.Triggers().dump(1, '\t'));
    Write(folder + "/traffic.json", records.Traffic().dump(1, '\t'));
    Write(folder + "/obstacles.json", records.Obstacles().dump(1, '\t'));
}

}  // namespace Tools
