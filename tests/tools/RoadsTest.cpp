#include <gtest/gtest.h>
#include <tiny_gltf.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/core/Math.h"
#include "engine/draw/Mesh.h"
#include "engine/files/Resources.h"
#include "game/car/TrajectorySerializer.h"

// The files that the tools made for every road of content/Roads, as the race reads them.
namespace {

using namespace Engine;
using Json = nlohmann::json;

const std::string Assets = ASSETS_FOLDER;

List<Vector3> ReadLine(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    EXPECT_TRUE(in) << file;
    return Game::TrajectorySerializer::ReadTrajectory({std::istreambuf_iterator<char>(in), {}});
}

struct Road {
    std::string scene, name;
    bool isForDrag = false;  // and for no other kind: shorter, and nothing is on it but cars
    std::string Track(const std::string& item) const {
        return Assets + "/Trajectories/" + scene + "/" + name + "/" + item;
    }
    Json Read(const std::string& item) const { return Json::parse(std::ifstream(Track(item + ".json"))); }
    std::string Model(const std::string& part) const {
        return Assets + "/Models/Roads/" + scene + "/" + name + part + ".glb";
    }
};

bool IsForDragAlone(const std::string& road) {
    Json races = Json::parse(std::ifstream(SOURCE_FOLDER "/content/Configuration/Races.json"), nullptr, true, true);
    for (auto& track : races.at("Tracks"))
        if (track.at("road") == road) {
            int others = 0;
            for (const char* kind : {"race", "ghostrun", "timestrial", "dragnrace", "drift"})
                others += track.value(kind, 0);
            return others == 0;
        }
    ADD_FAILURE() << road << " is driven in no race";
    return false;
}

std::vector<Road> Roads() {
    std::vector<Road> roads;
    for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/content/Roads")) {
        if (entry.path().extension() != ".json") continue;
        Json plan = Json::parse(std::ifstream(entry.path()), nullptr, true, true);
        roads.push_back({plan.at("scene"), plan.at("road"), IsForDragAlone(plan.at("road"))});
        EXPECT_EQ(roads.back().name, entry.path().stem()) << "the file is named after its road";
    }
    EXPECT_GE(roads.size(), 3u);
    return roads;
}

tinygltf::Model LoadModel(const std::string& file) {
    tinygltf::TinyGLTF loader;
    tinygltf::Model model;
    std::string error, warning;
    EXPECT_TRUE(loader.LoadBinaryFromFile(&model, &error, &warning, file)) << file << ": " << error;
    return model;
}

std::vector<std::string> NamesOf(const Json& variants) {
    std::vector<std::string> names;
    for (auto& variant : variants) names.push_back(variant.at("name"));
    return names;
}

TEST(Roads, LanesRunBesideTheCentrePointForPoint) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.name);
        auto centre = ReadLine(road.Track("center.bytes"));
        float length = 0;
        for (size_t i = 1; i < centre.size(); ++i) {
            float step = Distance(centre[i - 1], centre[i]);
            length += step;
            ASSERT_NEAR(step, road.isForDrag ? 0.105f : 0.225f, 0.03f)
                << "progress is looked for among 50 points ahead";
        }
        EXPECT_GE(length, road.isForDrag ? 1000 : 2000);
        EXPECT_LE(length, road.isForDrag ? 1250 : 2500);
        for (int lane = 1; lane <= 4; ++lane) {
            auto points = ReadLine(road.Track("lane_" + std::to_string(lane) + ".bytes"));
            ASSERT_EQ(points.size(), centre.size());
            float aside = (lane - 2.5f) * 3.5f;  // right is positive
            for (size_t i = 0; i + 60 < points.size(); i += 50) {
                Vector3 ahead = Normalized(centre[i + 1] - centre[i]), way = points[i] - centre[i];
                ASSERT_NEAR(Dot(way, Normalized(Cross(Up, ahead))), aside, 0.03f) << lane << " at " << i;
                ASSERT_NEAR(Dot(way, ahead), 0, 0.1f);
                ASSERT_LT(std::abs(way.y), 0.02f) << "cars keep upright: their wheels would sink into a bank";
            }
        }
        auto rough = ReadLine(road.Track("jitter.bytes"));
        float least = 1, most = 0;
        for (auto& point : rough) least = std::min(least, point.y), most = std::max(most, point.y);
        EXPECT_GE(least, 0);
        EXPECT_LE(most, 0.0201f);
        EXPECT_GT(most - least, 0.008f) << "a road without bumps leaves the cars stiff";
    }
}

TEST(Roads, TriggersLetEveryKindOfRaceBeWon) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.name);
        Json data = road.Read("data");
        float start = data.at("start").at("time"), finish = data.at("finish").at("time");
        auto lane = ReadLine(road.Track("lane_1.bytes"));
        float length = 0;
        for (size_t i = 1; i < lane.size(); ++i) length += Distance(lane[i - 1], lane[i]);
        EXPECT_LE(finish, 0.95f);
        EXPECT_GT((0.99f - finish) * length, 70) << "the cars need room to run out";
        EXPECT_GT(start * length, 60) << "rivals and the player line up on both sides of the start";
        EXPECT_GE(data.at("prize").size(), road.isForDrag ? 1u : 7u);
        for (const char* help : {"playerDrift", "playerNitro", "botNicht"})
            EXPECT_EQ(data.at(help).empty(), road.isForDrag) << help;
        for (auto& [key, list] : data.items())
            for (auto& trigger : list.is_array() ? list : Json::array({list})) {
                if (!trigger.contains("time")) continue;
                float time = trigger.at("time");
                EXPECT_TRUE(time >= start && time <= finish) << key << " at " << time;
                EXPECT_GT(trigger.at("size").at("z").get<float>(), 0) << key;
            }
        int variants = static_cast<int>(data.at("checkpointVariants").size());
        for (auto& checkpoint : data.at("checkpoint")) EXPECT_LT(checkpoint.at("variant").get<int>(), variants);
    }
}

TEST(Roads, TheTutorialRoadTeachesEveryStep) {
    std::set<int> steps;
    for (auto& road : Roads()) {
        Json data = road.Read("data");
        for (auto& step : data.at("tutorial")) steps.insert(step.at("id").get<int>());
    }
    // 22 takes the player's hands off the wheel and 55 gives it back; 2 and 4 slow the game down and up again.
    for (int id : {22, 55, 2, 4, 60, 70, 80, 100, 110}) EXPECT_TRUE(steps.contains(id)) << id;
}

TEST(Roads, TrafficLeavesAWayThroughAndStarts) {
    for (auto& road : Roads()) {
        if (road.isForDrag) continue;
        SCOPED_TRACE(road.name);
        Json traffic = road.Read("traffic");
        auto names = NamesOf(traffic.at("trafficVariants"));
        for (auto name :
             {"all_lanes_00", "all_lanes_01", "all_lanes_02", "opposite_in_lanes_12", "cross_1", "tutorial"})
            EXPECT_TRUE(std::count(names.begin(), names.end(), name)) << name;
        int starters = static_cast<int>(road.Read("data").at("traffic").size());
        std::map<int, int> cars;
        for (auto& car : traffic.at("traffic")) {
            int variant = car.at("variant"), starter = car.at("triggerId");
            ++cars[variant];
            EXPECT_NE(variant, 0) << "the first set is in every race, also in those without traffic";
            EXPECT_LT(starter, starters);
            std::string lane = car.at("trajectoryId");
            EXPECT_TRUE(std::filesystem::exists(road.Track(lane + ".bytes"))) << lane;
            if (names.at(variant) == "opposite_in_lanes_12") {
                bool isOncoming = car.at("direction") == -1;
                EXPECT_EQ(isOncoming, lane == "lane_1" || lane == "lane_2") << lane;
            }
        }
        for (size_t i = 1; i < names.size(); ++i) EXPECT_GT(cars[i], 0) << names[i];

        Json obstacles = road.Read("obstacles");
        auto sets = NamesOf(obstacles.at("obstacleVariants"));
        EXPECT_TRUE(std::count(sets.begin(), sets.end(), "var1"));
        EXPECT_FALSE(obstacles.at("obstacles").empty());
    }
}

// "Drag and race" has both: one prize at any of its places, and halfway a row of nitro on any lane.
TEST(Roads, NothingToPickUpStandsInAnObstacle) {
    constexpr float HalfRow = 10 * 0.0008f, Wide = 2.3f, Clear = 10;  // time on the road, metres, metres
    for (auto& road : Roads()) {
        Json data = road.Read("data"), obstacles = road.Read("obstacles");
        auto centre = ReadLine(road.Track("center.bytes"));
        float middle = (data.at("start").at("time").get<float>() + data.at("finish").at("time").get<float>()) / 2;
        for (auto& thing : obstacles.at("obstacles")) {
            float time = thing.at("time"), sideways = thing.at("offsetPos").at("x");
            auto i = static_cast<size_t>(time * static_cast<float>(centre.size()));
            SCOPED_TRACE(road.name + " " + thing.at("obstacleId").get<std::string>() + " at " + std::to_string(time));
            EXPECT_GT(std::abs(time - middle), HalfRow) << "in the row of nitro";
            Vector3 ahead = Normalized(centre[i + 1] - centre[i]), right = Normalized(Cross(Up, ahead));
            for (auto& prize : data.at("prize")) {
                auto& offset = prize.at("offsetPos");
                auto k = static_cast<size_t>(prize.at("time").get<float>() * static_cast<float>(centre.size()));
                Vector3 place = centre[k] + Vector3(offset.at("x"), offset.at("y"), offset.at("z")) - centre[i];
                EXPECT_TRUE(std::abs(Dot(place, ahead)) > Clear || std::abs(Dot(place, right) - sideways) > Wide)
                    << "in a prize";
            }
        }
    }
}

TEST(Roads, RivalsStayOnTheRoadAndLetGoOfTheWheel) {
    for (auto& road : Roads()) {
        std::string folder = Assets + "/Replays/" + road.scene + "/" + road.name;
        int replays = 0;
        for (auto& entry : std::filesystem::directory_iterator(folder)) {
            std::string name = entry.path().stem();
            SCOPED_TRACE(road.name + " " + name);
            ++replays;
            int lane = name.starts_with("lane_") ? name.at(5) - '0' : 3, held = 0;
            bool drifts = name == "drift_00";  // there the wheel only holds the slide
            float last = 0;
            for (auto& record : Json::parse(std::ifstream(entry.path()))) {
                float time = record.at("time");
                int action = record.at("action");
                EXPECT_GE(time, last);
                EXPECT_GT(time, 0);
                last = time;
                if (action > 3) continue;
                int way = action < 2 ? -1 : 1;
                EXPECT_EQ(held, action % 2 ? way : 0);
                held = action % 2 ? 0 : way;
                if (action % 2 && !drifts) lane += way;
                EXPECT_TRUE(lane >= 1 && lane <= 4) << "at " << time;
                EXPECT_TRUE(lane >= 3 || name.find("_to_34_") == name.npos);
            }
            EXPECT_EQ(held, 0);
        }
        EXPECT_GE(replays, 24);
    }
}

struct Triangle {
    Vector3 corner[3];
};

// In the game's space: x mirrored, the order of the corners turned.
std::vector<Triangle> TrianglesOf(const tinygltf::Model& model, const std::string& node) {
    std::vector<Triangle> triangles;
    for (auto& found : model.nodes) {
        if (found.name != node) continue;
        auto& part = model.meshes.at(found.mesh).primitives.at(0);
        auto data = [&](int accessor) {
            auto& view = model.bufferViews.at(model.accessors.at(accessor).bufferView);
            return model.buffers.at(view.buffer).data.data() + view.byteOffset;
        };
        auto* positions = reinterpret_cast<const float*>(data(part.attributes.at("POSITION")));
        auto* order = reinterpret_cast<const uint16_t*>(data(part.indices));
        EXPECT_EQ(model.accessors.at(part.indices).componentType, TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT);
        auto at = [&](int i) {
            return Vector3(-positions[order[i] * 3], positions[order[i] * 3 + 1], positions[order[i] * 3 + 2]);
        };
        for (size_t i = 0; i + 2 < model.accessors.at(part.indices).count; i += 3)
            triangles.push_back({{at(i), at(i + 2), at(i + 1)}});
    }
    return triangles;
}

// How far a ray goes until it meets the front of a face; 25 when it meets none.
float Probe(const std::vector<Triangle>& wall, Vector3 from, Vector3 way) {
    float nearest = 25;
    for (auto& [c] : wall) {
        if (Distance(c[0], from) > 40) continue;
        Vector3 normal = Cross(c[1] - c[0], c[2] - c[0]);
        float facing = Dot(normal, way);
        if (facing >= 0) continue;
        float t = Dot(normal, c[0] - from) / facing;
        Vector3 hit = from + way * t;
        bool inside = t > 0;
        for (int i = 0; i < 3; ++i)
            inside &= Dot(Cross(c[(i + 1) % 3] - c[i], hit - c[i]), normal) >= -1e-3f * Dot(normal, normal);
        if (inside) nearest = std::min(nearest, t);
    }
    return nearest;
}

TEST(Roads, WhatIsThrownOverIsNotHollow) {
    for (std::string name : {"Traffic/sedan", "Traffic/van", "Traffic/bus", "Traffic/truck", "Track/Barrel",
                             "Track/FinishBarrel", "Track/Cone", "Track/Barrier"}) {
        auto triangles = TrianglesOf(LoadModel(Assets + "/Models/" + name + ".glb"),
                                     name.starts_with("Traffic/") ? "body" : name.substr(name.find('/') + 1));
        Bounds box{triangles.at(0).corner[0], triangles[0].corner[0]};
        for (auto& triangle : triangles)
            for (Vector3 corner : triangle.corner) box.Include(corner);
        constexpr int Across = 9, Along = 45;
        int covered = 0, open = 0;
        for (int i = 0; i < Across * Along; ++i) {
            Vector3 share((i % Across + 0.5f) / Across, 0, (i / Across + 0.5f) / Along);
            Vector3 below = box.min + box.Size() * share - Up;
            if (Probe(triangles, below + Up * 9.f, -Up) >= 25) continue;
            ++covered;
            open += Probe(triangles, below, Up) >= 25;
        }
        EXPECT_GT(covered, 0) << name;
        EXPECT_EQ(open, 0) << name << ", of " << covered;
    }
}

TEST(Roads, WallsStandOnBothSidesAndFaceTheRoad) {
    for (auto& road : Roads()) {
        auto model = LoadModel(road.Model("_walls"));
        auto centre = ReadLine(road.Track("center.bytes"));
        struct Wall {
            std::string name;
            int side;
            float distance;
        };
        for (auto& wall : {Wall{"_colliderL", -1, 8.6f},
                           {"_colliderR", 1, 8.6f},
                           {"_hitcolliderL", -1, 10.1f},
                           {"_hitcolliderR", 1, 10.1f}}) {
            auto triangles = TrianglesOf(model, road.name + wall.name);
            ASSERT_FALSE(triangles.empty()) << road.name << wall.name;
            for (int lane : {1, 4}) {  // the probe starts a metre above the lane
                auto points = ReadLine(road.Track("lane_" + std::to_string(lane) + ".bytes"));
                for (size_t i = 100; i < points.size() - 100; i += 700) {
                    Vector3 ahead = Normalized(centre[i + 1] - centre[i]);
                    Vector3 way = Normalized(Vector3(ahead.z, 0, -ahead.x)) * float(wall.side);
                    float expected = wall.distance - wall.side * (lane - 2.5f) * 3.5f;
                    EXPECT_NEAR(Probe(triangles, points[i] + Up, way), expected, 0.15f)
                        << road.name << wall.name << " " << i;
                }
            }
        }
    }
}

TEST(Roads, EveryMaterialOfAModelExists) {
    std::vector<std::string> files = {Assets + "/Models/Stage/Garage.glb", Assets + "/Models/Stage/Lookout.glb"};
    for (auto& road : Roads()) files.push_back(road.Model("")), files.push_back(road.Model("_land"));
    for (auto& file : files) {
        auto model = LoadModel(file);
        EXPECT_FALSE(model.meshes.empty()) << file;
        for (auto& material : model.materials)
            EXPECT_TRUE(Resources::Find(ResourceKind::Material, material.name)) << file << ": " << material.name;
    }
}

// Triangles below a node, by the name of the level that they belong to.
void CountTriangles(const tinygltf::Model& model, int node, const std::string& level,
                    std::map<std::string, int>& counts) {
    auto& found = model.nodes.at(node);
    if (found.mesh >= 0)
        for (auto& part : model.meshes.at(found.mesh).primitives)
            counts[level] += static_cast<int>(model.accessors.at(part.indices).count) / 3;
    for (int child : found.children)
        CountTriangles(model, child, level.empty() ? model.nodes.at(child).name : level, counts);
}

TEST(Roads, AViewDownTheRoadStaysLight) {
    for (auto& road : Roads()) {
        auto model = LoadModel(road.Model(""));
        std::map<std::string, std::map<std::string, int>> pieces;
        for (int node : model.scenes.at(0).nodes) CountTriangles(model, node, "", pieces[model.nodes.at(node).name]);
        std::vector<std::map<std::string, int>> row;
        for (auto& [name, counts] : pieces) row.push_back(counts);
        for (size_t first = 0; first + 12 < row.size(); ++first) {
            int sum = 0;
            for (size_t ahead = 0; ahead < 12; ++ahead)
                sum += row[first + ahead]["always"] + row[first + ahead][ahead < 2   ? "near"
                                                                         : ahead < 5 ? "middle"
                                                                                     : "far"];
            EXPECT_LT(sum, 45000) << road.name << " from piece " << first;
        }
    }
}

}  // namespace
