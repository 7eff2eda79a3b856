#include <gtest/gtest.h>
#include <tiny_gltf.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

// The cars and wheels that the tools made, read back as the game reads them.
namespace {

struct Point {
    double x, y, z;
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Point Cross(Point a, Point b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    friend double Dot(Point a, Point b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
};

struct Part {
    std::vector<Point> points, normals;
    std::vector<std::pair<double, double>> uvs;
    std::vector<int> order;
};

struct File {
    std::set<std::string> names;
    std::map<std::string, Point> places;
    std::map<std::string, Part> parts;
};

template <class Add>
void Values(const tinygltf::Model& model, int accessor, const Add& add) {
    const auto& a = model.accessors.at(accessor);
    const auto& view = model.bufferViews.at(a.bufferView);
    const unsigned char* data = model.buffers[view.buffer].data.data() + view.byteOffset + a.byteOffset;
    for (size_t i = 0; i < a.count; ++i) add(data, i);
}

// In the game's space: x and v turned back.
File Load(const std::string& name) {
    tinygltf::TinyGLTF reader;
    tinygltf::Model model;
    std::string error, warning;
    EXPECT_TRUE(reader.LoadBinaryFromFile(&model, &error, &warning, ASSETS_FOLDER "/Models/Parts/" + name + ".glb"))
        << name << ": " << error;
    File file;
    for (auto& node : model.nodes) {
        EXPECT_TRUE(file.names.insert(node.name).second) << name << " holds " << node.name << " twice";
        if (auto& p = node.translation; !p.empty()) file.places[node.name] = {-p[0], p[1], p[2]};
        if (node.mesh < 0) continue;
        Part& part = file.parts[node.name];
        auto& primitive = model.meshes[node.mesh].primitives[0];
        auto vector = [&](std::vector<Point>& to) {
            return [&to](const unsigned char* data, size_t i) {
                float v[3];
                std::memcpy(v, data + 12 * i, 12);
                to.push_back({-v[0], v[1], v[2]});
            };
        };
        Values(model, primitive.attributes.at("POSITION"), vector(part.points));
        Values(model, primitive.attributes.at("NORMAL"), vector(part.normals));
        Values(model, primitive.attributes.at("TEXCOORD_0"), [&](const unsigned char* data, size_t i) {
            float v[2];
            std::memcpy(v, data + 8 * i, 8);
            part.uvs.emplace_back(v[0], 1 - v[1]);
        });
        bool wide = model.accessors[primitive.indices].componentType == TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT;
        Values(model, primitive.indices, [&](const unsigned char* data, size_t i) {
            uint32_t index = 0;
            std::memcpy(&index, data + (wide ? 4 : 2) * i, wide ? 4 : 2);
            part.order.push_back(static_cast<int>(index));
        });
        for (size_t i = 0; i < part.order.size(); i += 3) std::swap(part.order[i + 1], part.order[i + 2]);
    }
    return file;
}

std::vector<std::string> Sources(const std::string& folder) {
    std::vector<std::string> ids;
    for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/content/Models/" + folder))
        ids.push_back(entry.path().stem().string());
    return ids;
}

bool Sound(const Part& part) {
    for (auto* list : {&part.points, &part.normals})
        for (Point p : *list)
            if (!std::isfinite(p.x + p.y + p.z) || std::fabs(p.x) + std::fabs(p.y) + std::fabs(p.z) > 9) return false;
    for (Point n : part.normals)
        if (std::fabs(std::sqrt(Dot(n, n)) - 1) > 0.02) return false;
    return true;
}

}  // namespace

TEST(CarModels, HoldEverythingThatACarIsPutTogetherFrom) {
    auto cars = Sources("Cars");
    EXPECT_GE(cars.size(), 12u);
    for (auto& id : cars) {
        File file = Load(id + "/" + id);
        for (const char* name : {"body", "exterior", "glass", "interior", "lights", "lights_glass"})
            for (const char* detail : {"_lod0", "_lod1"})
                EXPECT_FALSE(file.parts[std::string(name) + detail].order.empty()) << id << " " << name << detail;
        for (const char* name : {"collider", "collider_lightF", "collider_lightR", "shadow_ao"})
            EXPECT_FALSE(file.parts[name].order.empty()) << id << " " << name;
        for (const char* name :
             {"position_number", "position_exhaust", "position_lightF", "position_lightR", "position_rotation"})
            EXPECT_TRUE(file.names.count(name)) << id << " " << name;
        for (const char* corner : {"FL", "FR", "RL", "RR"}) {
            EXPECT_TRUE(file.names.count(std::string("position_wheel") + corner)) << id;
            EXPECT_TRUE(file.names.count(std::string("position_breaks") + corner)) << id;
        }
        // In races, too, a door has its gaps: small dark squares of the picture "decor".
        for (const char* name : {"exterior_lod0", "exterior_lod1"}) {
            const Part& part = file.parts[name];
            int onDoors = 0;
            for (size_t i = 0; i < part.points.size(); ++i) {
                Point p = part.points[i];
                auto [u, v] = part.uvs[i];
                onDoors += std::hypot(u - 0.875, v - 0.625) < 0.01 && std::fabs(p.x) > 0.6 && std::fabs(p.z) < 0.9;
            }
            EXPECT_GT(onDoors, 20) << id << " " << name;
        }
        size_t full = 0, simple = 0;
        for (auto& [name, part] : file.parts) {
            EXPECT_TRUE(Sound(part)) << id << " " << name;
            if (name.starts_with("bumper") && name.find("_001") == name.npos) continue;  // a car has one of each
            if (name.ends_with("_lod0")) full += part.order.size() / 3;
            if (name.ends_with("_lod1")) simple += part.order.size() / 3;
        }
        EXPECT_LT(full, 22100u) << id;
        EXPECT_LT(simple, 8700u) << id << ": five of them must fit into a race";
    }
}

// A scrap beside a pane means that a cut lost its corner: its seal would run across the window.
TEST(CarModels, WindowsAreWholePanes) {
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        for (const char* name : {"glass_lod0", "glass_lod1"}) {
            const Part& glass = file.parts[name];
            std::map<std::tuple<long, long, long>, int> corners;
            std::vector<int> at, next;
            for (Point p : glass.points) {
                auto corner = std::tuple(std::lround(p.x * 2e4), std::lround(p.y * 2e4), std::lround(p.z * 2e4));
                at.push_back(corners.emplace(corner, static_cast<int>(corners.size())).first->second);
            }
            for (size_t i = 0; i < corners.size(); ++i) next.push_back(static_cast<int>(i));
            auto pane = [&](int i) {
                for (i = at[i]; next[i] != i;) i = next[i];
                return i;
            };
            for (size_t i = 0; i < glass.order.size(); ++i) next[pane(glass.order[i])] = pane(glass.order[i - i % 3]);
            std::map<int, int> triangles;
            for (size_t i = 0; i < glass.order.size(); i += 3) ++triangles[pane(glass.order[i])];
            for (auto& [first, count] : triangles) EXPECT_GT(count, 20) << id << " " << name;
        }
    }
}

// They fill the picture before a race and behind its results.
TEST(CarModels, HeadlampsGlowInRacesAsTheyDoInTheGarage) {
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        auto glow = [&](const std::string& name) {  // square metres
            const Part& lamps = file.parts[name];
            double area = 0;
            for (size_t i = 0; i < lamps.order.size(); i += 3) {
                auto [u, v] = lamps.uvs[lamps.order[i]];
                if (std::hypot(u - 0.625, v - 0.625) > 0.01) continue;
                Point a = lamps.points[lamps.order[i]], b = lamps.points[lamps.order[i + 1]];
                Point around = Cross(b - a, lamps.points[lamps.order[i + 2]] - a);
                area += std::sqrt(Dot(around, around)) / 2;
            }
            return area;
        };
        EXPECT_GT(glow("lights_lod0"), 0.001) << id;
        EXPECT_NEAR(glow("lights_lod1") / glow("lights_lod0"), 1, 0.2) << id;
    }
}

// Every form fits every car: no light comes through the seams, whatever bumper is chosen.
TEST(CarModels, AllBumpersCloseTheBody) {
    using Corner = std::tuple<long, long, long>;
    using Line = std::pair<Point, Point>;
    auto at = [](Point p) { return Corner(std::lround(p.x * 2e3), std::lround(p.y * 2e3), std::lround(p.z * 2e3)); };
    auto border = [&](const Part& part) {  // edges that belong to one triangle only
        std::map<std::pair<Corner, Corner>, std::vector<Line>> uses;
        for (size_t i = 0; i < part.order.size(); ++i) {
            Point a = part.points[part.order[i]], b = part.points[part.order[i - i % 3 + (i + 1) % 3]];
            if (at(a) != at(b)) uses[std::minmax(at(a), at(b))].push_back({a, b});
        }
        std::vector<Line> lines;
        for (auto& [edge, found] : uses)
            if (found.size() == 1) lines.push_back(found[0]);
        return lines;
    };
    auto distance = [](Point p, const Line& line) {
        Point way = line.second - line.first, from = p - line.first;
        double t = std::clamp(Dot(from, way) / Dot(way, way), 0.0, 1.0);
        Point off{from.x - way.x * t, from.y - way.y * t, from.z - way.z * t};
        return std::sqrt(Dot(off, off));
    };
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        for (const std::string detail : {"_lod0", "_lod1"}) {
            std::set<Corner> body;
            for (auto& [a, b] : border(file.parts["body" + detail])) body.insert(at(a));
            for (const std::string end : {"bumperF", "bumperR"}) {
                std::vector<Point> seam;
                for (auto& [a, b] : border(file.parts[end + "_000" + detail]))
                    if (body.count(at(a))) seam.push_back(a);
                EXPECT_GT(seam.size(), 8u);
                for (const char* form : {"_000", "_001", "_002"}) {
                    SCOPED_TRACE(id + " " + end + form + detail);
                    EXPECT_FALSE(file.parts[end + form + "_trim" + detail].order.empty());
                    std::vector<Line> lines = border(file.parts[end + form + detail]);
                    double widest = 0;
                    for (Point p : seam) {
                        double nearest = 9;
                        for (auto& line : lines) nearest = std::min(nearest, distance(p, line));
                        widest = std::max(widest, nearest);
                    }
                    EXPECT_LT(widest, 0.003) << "metres";
                }
            }
        }
    }
}

// A dent in the collider would let one car sink into another.
TEST(CarModels, CollidersAreConvexAndHoldTheRoof) {
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        const Part& hull = file.parts["collider"];
        double roof = 0, top = 0;
        for (Point p : hull.points) top = std::max(top, p.y);
        for (Point p : file.parts["body_lod0"].points) roof = std::max(roof, p.y);
        EXPECT_GT(top, roof - 0.06) << id;
        for (size_t i = 0; i < hull.order.size(); i += 3) {
            Point a = hull.points[hull.order[i]], b = hull.points[hull.order[i + 1]],
                  c = hull.points[hull.order[i + 2]];
            Point normal = Cross(b - a, c - a);
            double length = std::sqrt(Dot(normal, normal));
            if (length < 1e-7) continue;
            for (Point p : hull.points) ASSERT_LT(Dot(normal, p - a) / length, 1e-3) << id;
        }
    }
}

// A letter F is drawn with its arms to the right of its stem, and must be seen so on every side. Seen from outside,
// the picture of a triangle must run the same way round as the triangle itself.
TEST(CarModels, StickersAreNeverMirrored) {
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        const Part& body = file.parts["body_lod0"];
        double right = 0, mirrored = 0;
        for (size_t i = 0; i < body.order.size(); i += 3) {
            auto a = body.uvs[body.order[i]], b = body.uvs[body.order[i + 1]], c = body.uvs[body.order[i + 2]];
            // Triangles run clockwise when seen from outside.
            double area = (c.first - a.first) * (b.second - a.second) - (b.first - a.first) * (c.second - a.second);
            (area > 0 ? right : mirrored) += std::fabs(area);
        }
        EXPECT_LT(mirrored, 0.05 * right) << id;
        for (size_t i = 0; i < body.points.size(); ++i) {  // as a finger moves them: nose to tail, left to right
            auto [along, across] = body.uvs[i];
            ASSERT_TRUE(along > 0 && along < 1 && across > 0 && across < 1) << id;
            if (std::fabs(body.points[i].x) > 0.01) ASSERT_EQ(body.points[i].x > 0, across > 0.5) << id;
            bool behind = body.points[i].z < 0;
            if (std::fabs(body.points[i].z) > 1) ASSERT_EQ(behind, along > 0.5) << id;
        }
    }
}

// Looking into a pipe from behind, one must not see the bumper, whichever it is.
TEST(CarModels, PaintLeavesTheExhaustsOpen) {
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        for (const char* name : {"body_lod0", "bumperR_000_lod0", "bumperR_001_lod0", "bumperR_002_lod0"}) {
            const Part& body = file.parts[name];
            Point pipe = file.places["position_exhaust"];
            for (size_t i = 0; i < body.order.size(); i += 3) {
                int left = 0;
                bool behind = true;
                for (int k = 0; k < 3; ++k) {
                    Point a = body.points[body.order[i + k]], b = body.points[body.order[i + (k + 1) % 3]];
                    left += (b.x - a.x) * (pipe.y - a.y) > (b.y - a.y) * (pipe.x - a.x);
                    behind = behind && a.z < pipe.z + 0.6;
                }
                ASSERT_FALSE(behind && left % 3 == 0) << id << " " << name;
            }
        }
    }
}

TEST(CarModels, TyresStandBelowTheirFenders) {
    constexpr double HalfTyre = 0.125;  // metres across
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        for (const std::string axle : {"F", "R"}) {
            const Point wheel = file.places["position_wheel" + axle + "R"];
            const double radius = wheel.y;
            double fender = 0;
            for (Point p : file.parts["body_lod0"].points)
                if (std::fabs(p.z - wheel.z) < 0.15 && std::fabs(p.y - 2 * radius - 0.04) < 0.03)
                    fender = std::max(fender, p.x);
            EXPECT_LT(wheel.x + HalfTyre, fender + 0.02) << id << " " << axle;
        }
    }
}

// As a race's camera looks at them: from behind, over the tail.
TEST(CarModels, RearTyresShowBelowEveryBumper) {
    constexpr double Down = 26 * M_PI / 180, Shown = 0.12;  // metres; a lowered body takes 4 cm of them
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        const Point wheel = file.places["position_wheelRR"];
        for (auto& [name, part] : file.parts) {
            if (name.find("_lod") == name.npos) continue;
            double least = 9;
            for (Point p : part.points)
                if (std::fabs(p.x - wheel.x) < 0.1 && p.z < wheel.z - wheel.y)
                    least =
                        std::min(least, wheel.y + (p.y - wheel.y) * std::cos(Down) + (p.z - wheel.z) * std::sin(Down));
            EXPECT_GT(least, Shown) << id << " " << name;
        }
    }
}

TEST(CarModels, FlamesBeginWhereTheirPipesEnd) {
    constexpr double Widest = 0.05;  // metres around the middle of a pipe
    for (auto& id : Sources("Cars")) {
        File file = Load(id + "/" + id);
        for (const char* bumper : {"bumperR_000_trim_lod0", "bumperR_001_trim_lod0", "bumperR_002_trim_lod0"})
            for (auto& [name, flame] : file.places) {
                if (!name.starts_with("position_exhaust")) continue;
                double nearest = 9;
                for (const char* part : {"exterior_lod0", bumper})
                    for (Point p : file.parts[part].points)
                        if (std::hypot(p.x - flame.x, p.y - flame.y) < Widest)
                            nearest = std::min(nearest, std::fabs(p.z - flame.z));
                EXPECT_LT(nearest, 0.01) << id << " " << name << " " << bumper;
            }
    }
}

TEST(Wheels, BothSizesHaveTheSameVerticesAndNoTriangleTurnsOverBetweenThem) {
    std::map<std::string, std::vector<std::string>> suffixes;
    for (auto& id : Sources("Wheels")) suffixes[id] = {"_inner_lod0", "_inner_lod2", "_spoke_lod2"};
    suffixes["tyre_000"] = {"_lod0", "_lod1"};
    EXPECT_GE(suffixes.size(), 6u);
    for (auto& [id, list] : suffixes) {
        File file = Load("Common/Wheels/" + id);
        for (auto& suffix : list) {
            const Part &small = file.parts[id + suffix + "_min"], &large = file.parts[id + suffix + "_max"];
            ASSERT_FALSE(small.points.empty()) << id << suffix;
            ASSERT_EQ(small.points.size(), large.points.size()) << id << suffix;
            ASSERT_EQ(small.order, large.order) << id << suffix;
            EXPECT_TRUE(Sound(small) && Sound(large)) << id << suffix;
            for (size_t i = 0; i < small.order.size(); i += 3) {
                auto normal = [&](double share) {
                    Point p[3];
                    for (int k = 0; k < 3; ++k) {
                        Point s = small.points[small.order[i + k]], l = large.points[large.order[i + k]];
                        p[k] = {s.x + (l.x - s.x) * share, s.y + (l.y - s.y) * share, s.z + (l.z - s.z) * share};
                    }
                    return Cross(p[1] - p[0], p[2] - p[0]);
                };
                ASSERT_GE(Dot(normal(0), normal(0.5)), 0) << id << suffix;
                ASSERT_GE(Dot(normal(0), normal(1)), 0) << id << suffix;
            }
        }
    }
}
