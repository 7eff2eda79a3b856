#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <list>
#include <map>

#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "tools/roads/Town.h"

// People, cars, trees and signs are thrown beside the road by chance: none of them may stand in another one.
namespace Tools {
namespace {

using Engine::Vector3;
using Plot = Plots::Plot;

struct Road {
    explicit Road(const std::string& source)
        : plan(RoadPlan::Load(source)), line(plan), land(plan, line), scenery(line, SOURCE_FOLDER "/content/Lights") {
        Furnish(scenery, plan, line, land);
    }
    float Sideways(Vector3 point) const {
        Placement place = line.At(line.Find(point).along);
        return Engine::Dot(point - place.origin, place.right);
    }
    RoadPlan plan;
    RoadLine line;
    LandShape land;
    Scenery scenery;
};

std::list<Road>& Roads() {
    static std::list<Road> roads;
    if (roads.empty())
        for (auto& entry : std::filesystem::directory_iterator(SOURCE_FOLDER "/content/Roads"))
            if (entry.path().extension() == ".json") roads.emplace_back(entry.path());
    return roads;
}

bool Holds(const Plot& plot, Vector3 point, float margin = 0) {
    const Vector3 way = point - plot.place.origin;
    return std::abs(Engine::Dot(way, plot.place.right)) < plot.half.x + margin &&
           std::abs(Engine::Dot(way, plot.place.forward)) < plot.half.y + margin;
}

bool StandsIn(const Plot& thing, const Plot& other) {
    constexpr int Steps = 8;
    for (int x = -Steps; x <= Steps; ++x)
        for (int z = -Steps; z <= Steps; ++z)
            if (Holds(other, thing.place.Point(thing.half.x * x / Steps, 0, thing.half.y * z / Steps))) return true;
    return false;
}

TEST(Roadside, NothingStandsInAnotherThing) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        auto& things = road.scenery.plots.All();
        std::map<std::string, int> meetings;
        for (auto& thing : things)
            for (auto& other : things) {
                const Vector3 way = other.place.origin - thing.place.origin;
                const float apart = Engine::Length(Engine::Vector2(way.x, way.z));  // one may have its foot lower down
                if (&thing == &other || apart > Engine::Length(thing.half) + Engine::Length(other.half)) continue;
                if (thing.what == "house" && other.what == "house") continue;  // a row's walls meet inside a bend
                if (StandsIn(thing, other)) ++meetings[thing.what + " in " + other.what];
            }
        for (auto& [what, count] : meetings) ADD_FAILURE() << count << " times a " << what;
    }
}

TEST(Roadside, EverythingStandsBehindTheBarrier) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        constexpr float Barrier = 9.46f;
        int people = 0;
        for (auto& thing : road.scenery.plots.All()) {
            const float sideways = road.Sideways(thing.place.origin);
            if (thing.what == "person") {
                ++people;
                EXPECT_NE(road.land.Kind(road.line.Find(thing.place.origin).along, sideways), LandKind::Bridge);
            }
            if (std::abs(sideways) - Engine::Length(thing.half) > Barrier) continue;
            for (float x : {-1.f, 1.f})
                for (float z : {-1.f, 1.f}) {
                    const Vector3 corner = thing.place.Point(thing.half.x * x, 0, thing.half.y * z);
                    EXPECT_GT(std::abs(road.Sideways(corner)), Barrier) << thing.what;
                }
        }
        EXPECT_GT(people, 50);
    }
}

TEST(Roadside, NoHouseComesOutOfTheFrontOfAnother) {
    constexpr float FirstRow = 30, Seen = 0.3f;
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        std::vector<const Plot*> houses;
        for (auto& thing : road.scenery.plots.All())
            if (thing.what == "house" && std::abs(road.Sideways(thing.place.origin)) < FirstRow)
                houses.push_back(&thing);
        int corners = 0;
        for (auto* house : houses)
            for (auto* other : houses)
                for (float x : {-1.f, 1.f}) {
                    const Vector3 corner = house->place.Point(house->half.x * x, 0, -house->half.y);
                    const Vector3 way = corner - other->place.origin;
                    const float out = -other->half.y - Engine::Dot(way, other->place.forward);
                    corners += house != other && out > 0 && out < 2 &&
                               std::abs(Engine::Dot(way, other->place.right)) < other->half.x - Seen;
                }
        EXPECT_EQ(corners, 0);
    }
}

// The land as it is drawn, near the road and far from it.
class Drawn {
public:
    explicit Drawn(const Road& road) {
        Scenery ground(road.line, SOURCE_FOLDER "/content/Lights");
        AddGround(ground, road.line, road.land);
        for (const Model& model : {ground.ToModel(), FarLand(road.line, road.land)})
            for (auto& node : model.nodes) {
                if (node.mesh < 0 || node.material != "Scene/Ground") continue;
                Vector3 origin(0);
                for (int k = node.parent; k >= 0; k = model.nodes[k].parent) origin += model.nodes[k].position;
                auto& mesh = model.meshes[node.mesh];
                for (size_t i = 0; i < mesh.indices.size(); i += 3)
                    Add({origin + mesh.positions[mesh.indices[i]], origin + mesh.positions[mesh.indices[i + 1]],
                         origin + mesh.positions[mesh.indices[i + 2]]});
            }
    }
    float Height(Vector3 p) const {
        float height = -1000;
        auto found = squares.find(SquareOf(p));
        if (found == squares.end()) return height;
        for (auto& [a, b, c] : found->second) {
            const float area = Turn(a, b, c), u = Turn(a, p, c) / area, v = Turn(a, b, p) / area;
            if (std::abs(area) > 0.01f && u >= 0 && v >= 0 && u + v <= 1)
                height = std::max(height, a.y + u * (b.y - a.y) + v * (c.y - a.y));
        }
        return height;
    }

private:
    using Triangle = std::array<Vector3, 3>;
    static constexpr float Size = 40;
    static std::pair<int, int> SquareOf(Vector3 p) {
        return {static_cast<int>(std::floor(p.x / Size)), static_cast<int>(std::floor(p.z / Size))};
    }
    static float Turn(Vector3 a, Vector3 b, Vector3 c) { return (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x); }
    void Add(const Triangle& corners) {
        const auto [a, b, c] = corners;
        const auto low = SquareOf(glm::min(a, glm::min(b, c))), high = SquareOf(glm::max(a, glm::max(b, c)));
        for (int x = low.first; x <= high.first; ++x)
            for (int z = low.second; z <= high.second; ++z) squares[{x, z}].push_back(corners);
    }
    std::map<std::pair<int, int>, std::vector<Triangle>> squares;
};

TEST(Roadside, NothingHangsAboveTheSlopesOrIsSunkInThem) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        const Drawn drawn(road);
        std::map<std::string, int> hanging, sunk;
        int things = 0;
        for (auto& thing : road.scenery.plots.All()) {
            const Vector3 foot = thing.place.origin;
            if (thing.what == "house") {  // its walls go down 8 m
                for (float x : {-1.f, 1.f})
                    for (float z : {-1.f, 1.f})
                        hanging[thing.what] +=
                            drawn.Height(thing.place.Point(thing.half.x * x, 0, thing.half.y * z)) < foot.y - 8;
            } else if (thing.what == "tree" || thing.what == "rock" || thing.what == "bush" || thing.what == "cabin") {
                ++things;
                hanging[thing.what] += foot.y > drawn.Height(foot) + 0.2f;
                sunk[thing.what] += foot.y < drawn.Height(foot) - 0.5f;
            }
        }
        EXPECT_GT(things, 20);
        for (auto& [what, count] : hanging) EXPECT_EQ(count, 0) << what << " hangs in the air";
        for (auto& [what, count] : sunk) EXPECT_EQ(count, 0) << what << " is sunk";
    }
}

TEST(Roadside, NoGapIsBetweenTheAsphaltAndItsVerge) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        const Drawn drawn(road);
        Scenery asphalt(road.line, SOURCE_FOLDER "/content/Lights");
        AddRoadSurface(asphalt, road.plan, road.line, road.land);
        int edges = 0, gaps = 0;
        for (float along = road.line.First(); along < road.line.Last(); along += Scenery::PieceLength) {
            const Mesh& mesh = asphalt.Get(along + 1, Level::Always, "Roads/" + road.plan.road);
            for (size_t left = 0; left + 3 < mesh.positions.size(); left += 3)  // left, middle and right of each row
                for (size_t edge : {left, left + 2}) {
                    const Vector3 point = Engine::Lerp(mesh.positions[edge], mesh.positions[edge + 3], 0.1f);
                    const Vector3 out = Engine::Normalized(mesh.positions[edge] - mesh.positions[left + 1]);
                    ++edges;
                    gaps += drawn.Height(point + out * 0.01f) < point.y - 0.2f;
                }
        }
        EXPECT_GT(edges, 400);
        EXPECT_EQ(gaps, 0);
    }
}

// What doesn't tell the ground that it needs would be in the way of others. Cut at the height of a knee and of a hand.
TEST(Roadside, ThingsAreNoLargerThanTheyTell) {
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        auto& things = road.scenery.plots.All();
        const Model model = road.scenery.ToModel();
        constexpr float Slope = 6;  // more than a road climbs within half a piece
        int cuts = 0, untold = 0;
        for (auto& node : model.nodes) {
            if (node.mesh < 0 || node.material != "Scene/Prop" || model.nodes[node.parent].name != "near") continue;
            const Vector3 piece = model.nodes[model.nodes[node.parent].parent].position;
            std::vector<const Plot*> around;
            for (auto& thing : things)
                if (Engine::Distance(thing.place.origin, piece) < 90) around.push_back(&thing);
            auto& mesh = model.meshes[node.mesh];
            for (size_t i = 0; i < mesh.indices.size(); i += 3) {
                auto corner = [&](size_t k) { return piece + mesh.positions[mesh.indices[i + k % 3]]; };
                if (std::min({corner(0).y, corner(1).y, corner(2).y}) > piece.y + Slope) continue;
                const float ground = road.line.Surface(road.line.Find(corner(0)).along, 0).y;
                for (size_t k = 0; k < 3; ++k)
                    for (float height : {0.45f, 1.2f}) {
                        const Vector3 a = corner(k), b = corner(k + 1);
                        const float part = (ground + height - a.y) / (b.y - a.y);
                        if (!(part >= 0 && part <= 1)) continue;
                        const Vector3 cut = Engine::Lerp(a, b, part);
                        ++cuts;
                        untold += std::ranges::none_of(around, [&](auto* thing) { return Holds(*thing, cut, 0.1f); }) &&
                                  std::abs(road.Sideways(cut)) < LandShape::Kerb;
                    }
            }
        }
        EXPECT_GT(cuts, 1000);
        EXPECT_EQ(untold, 0);
    }
}

// Triangles near the car, as it stands.
void AddCornersNear(const Placement& car, const Mesh& mesh, std::vector<Vector3>& corners) {
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        if (Engine::Distance(mesh.positions[mesh.indices[i]], car.origin) > 4) continue;
        for (size_t k = i; k < i + 3; ++k) {
            const Vector3 way = mesh.positions[mesh.indices[k]] - car.origin;
            corners.push_back({Engine::Dot(way, car.right), Engine::Dot(way, car.up), Engine::Dot(way, car.forward)});
        }
    }
}

// Who looks along the car, from behind (1) or from ahead (-1), sees a face there. Those that look away aren't drawn.
bool SeesFace(const std::vector<Vector3>& corners, float x, float y, float way) {
    for (size_t i = 0; i < corners.size(); i += 3) {
        bool isHit = true;
        for (size_t k = 0; k < 3; ++k) {
            const Vector3 a = corners[i + k], b = corners[i + (k + 1) % 3];
            isHit &= ((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x)) * way < 0;
        }
        if (isHit) return true;
    }
    return false;
}

TEST(Roadside, NobodySeesThroughAParkedCar) {
    int cars = 0;
    for (auto& road : Roads()) {
        SCOPED_TRACE(road.plan.road);
        int gaps[] = {0, 0};
        for (auto& thing : road.scenery.plots.All()) {
            if (thing.what != "car") continue;
            ++cars;
            const float along = road.line.Find(thing.place.origin).along;
            for (Level level : {Level::Near, Level::Middle}) {
                std::vector<Vector3> corners;
                for (float end : {-4.f, 4.f})  // it may stand where two pieces meet
                    AddCornersNear(thing.place, road.scenery.Get(along + end, level, "Scene/Prop"), corners);
                for (float way : {-1.f, 1.f})
                    for (float x : {-0.41f, 0.02f, 0.43f})
                        for (float y = 0.45f; y < 1.35f; y += 0.03f)
                            gaps[level == Level::Middle] += !SeesFace(corners, x, y, way);
            }
        }
        EXPECT_EQ(gaps[0], 0) << "near";
        EXPECT_EQ(gaps[1], 0) << "farther away";
    }
    EXPECT_GT(cars, 50);
}

// A thing beside the road, before an empty sky.
class Prop {
public:
    explicit Prop(Engine::Color sky) : eye(Engine::SceneObject::Make("eye").Add<Engine::Camera>()) {
        Engine::Window::EnsureOpen();
        Engine::Window::Resize(Width, Height);
        eye.clear = Engine::Clear::Colour;
        eye.background = sky;
        renderer.material = Engine::Material::Load("Scene/Prop");
    }
    ~Prop() { Engine::Loop::Reset(); }

    void Show(const Mesh& shape, float grey) {
        renderer.mesh = Engine::New<Engine::Mesh>();
        renderer.mesh->vertices = shape.positions, renderer.mesh->normals = shape.normals;
        renderer.mesh->uv = shape.uvs, renderer.mesh->triangles = shape.indices;
        renderer.mesh->colors.assign(shape.positions.size(), Engine::Mesh::Pack(Engine::Color(grey, grey, grey, 0)));
        renderer.mesh->Changed();
    }
    Engine::Ptr<Engine::Texture> From(Vector3 place, Vector3 way = Engine::Forward) const {
        eye.Object().SetPosition(place);
        eye.Object().SetRotation(Engine::LookRotation(way));
        Engine::Loop::Advance(0.02f);
        return Engine::Screen::Picture()->ReadBack();
    }
    static constexpr int Width = 160, Height = 90;

private:
    Engine::Camera& eye;
    Engine::MeshRenderer& renderer = Engine::SceneObject::Make("prop").Add<Engine::MeshRenderer>();
};

// Cables, masts and railings: far thinner than a pixel, they would come and go while the camera moves.
TEST(Roadside, ThinThingsAreWholeFromAfar) {
    const Engine::Color sky(1, 0, 1);
    Prop prop(sky);
    for (int sides : {3, 4, 5})
        for (float climbs : {0.f, 1.3f, 9.f, 40.f}) {
            Mesh rod;
            AddRod(rod, {{-90, -climbs, 120}, {0, 0, 100}, {90, climbs, 80}}, 0.03f, 0.03f, sides, Rgb(0x2A2F37));
            prop.Show(rod, 0.2f);
            for (float lift : {0.f, 0.2f, 0.4f, 0.6f, 0.8f}) {
                auto seen = prop.From({0, lift, 0});
                int gaps = 0;
                for (int x = 25; x < 135; ++x) {
                    int hits = 0;
                    for (int y = 0; y < Prop::Height; ++y) hits += seen->GetPixel(x, y) != sky;
                    gaps += hits == 0;
                }
                EXPECT_EQ(gaps, 0) << sides << " sides, climbs " << climbs << ", from " << lift;
            }
        }
}

// The top of a ledge, the flank of a beam: brighter than the rest of it and thinner than a pixel, it would be dashes.
TEST(Roadside, NothingFlashesWhereItIsSeenEdgeOn) {
    Prop prop(Engine::Color(0, 0, 0));
    Mesh ledge;
    AddBox(ledge, {{0, 0, 12}}, {-3, 0, -2}, {3, 0, 2}, Rgb(0x1A1D22), Faces::Top);
    prop.Show(ledge, 0.1f);
    auto brightest = [&](float height) {
        auto seen = prop.From({0, height, 0}, {0, -height, 12});
        float most = 0;
        for (int x = 0; x < Prop::Width; ++x)
            for (int y = 0; y < Prop::Height; ++y) most = std::max(most, seen->GetPixel(x, y).g);
        return most;
    };
    const float plain = brightest(6);
    for (float height : {0.6f, 1.f}) {
        EXPECT_GT(brightest(height), 0.5f * plain) << "from " << height;
        EXPECT_LT(brightest(height), 1.5f * plain) << "from " << height;
    }
}

}  // namespace
}  // namespace Tools
