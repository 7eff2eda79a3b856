#include <algorithm>
#include <cmath>
#include <optional>

#include "tools/roads/Land.h"
#include "tools/roads/Random.h"

// The surfaces: asphalt, barriers, pavements, the ground beside them, far hills, sea, and the walls that cars feel.
namespace Tools {

using namespace Engine;

namespace {

constexpr float BandWidth = 0.1f;  // of a barrier's stripes and of what a rail is folded into, metres

struct Edge {  // a line along the road, part of a cross-section
    float sideways, up;
    Paint paint;                    // of the face between this line and the next
    std::optional<Vector3> afar{};  // if that is a narrow band: the colour of it and its neighbours together
};

// As Ground.glsl reads it, from UV2.
float Packed(Vector3 color) {
    const Vector3 bytes = glm::round(color * 255.f);
    return bytes.r * 65536 + bytes.g * 256 + bytes.b;
}

// Draws a cross-section out along the road. The section goes outwards; the left side mirrors it.
void Extrude(Mesh& mesh, const RoadLine& line, float from, float to, float step, const std::vector<Edge>& section,
             int side) {
    int rows = std::max(1, static_cast<int>(std::lround((to - from) / step)));
    for (size_t e = 0; e + 1 < section.size(); ++e) {
        Vector2 across(section[e + 1].sideways - section[e].sideways, section[e + 1].up - section[e].up);
        across /= std::max(1e-4f, std::hypot(across.x, across.y));
        auto first = static_cast<uint32_t>(mesh.positions.size());
        for (int row = 0; row <= rows; ++row) {
            float along = from + (to - from) * row / rows;
            Placement place = line.At(along);
            Vector3 normal = place.right * (-across.y * side) + Up * across.x;
            for (size_t k : {e, e + 1}) {
                Vector3 point = line.Surface(along, section[k].sideways * side) + Up * section[k].up;
                mesh.AddVertex(point, normal, {section[e].paint.glow, section[e].paint.lamp},
                               Vector4(section[e].paint.color, 0));
                if (!section[e].afar) continue;
                mesh.uvs2.resize(mesh.positions.size());
                mesh.uvs2.back() = {Packed(*section[e].afar), BandWidth};
            }
            if (row == 0) continue;
            uint32_t a = first + row * 2 - 2;  // a inner, a + 1 outer, a + 2 and a + 3 one row on
            if (side > 0)
                mesh.AddTriangle(a, a + 2, a + 3), mesh.AddTriangle(a, a + 3, a + 1);
            else
                mesh.AddTriangle(a, a + 3, a + 2), mesh.AddTriangle(a, a + 1, a + 3);
        }
    }
}

template <class F>
void ForEachPiece(const RoadLine& line, F piece) {
    for (float from = line.First(); from < line.Last() - 1; from += Scenery::PieceLength)
        piece(from, std::min(from + Scenery::PieceLength, line.Last()));
}

constexpr float BridgeHalfWidth = 10.8f;

// The same from afar: a plainer one would be lit otherwise, and seen to change.
std::vector<Edge> Concrete() {
    Paint wall = Rgb(0x8C857B), red = Rgb(0xB52416), white = Rgb(0xC9C2B6);
    const Vector3 stripes = Rgb(0xBE8177).color;
    return {{8.6f, 0, Shaded(wall, 0.62f)},
            {8.75f, 0.08f, Shaded(wall, 0.82f)},
            {8.95f, 0.30f, wall},
            {9.05f, 0.66f, red, stripes},
            {9.06f, 0.80f, white, stripes},
            {9.40f, 0.82f, Shaded(wall, 0.9f)},
            {9.45f, 0, wall}};
}

std::vector<Edge> Rail(bool fine) {
    Paint steel = Rgb(0xB4B8BC), dark = Rgb(0x868B92);
    const Vector3 all = Rgb(0xA2A6AB).color;
    if (!fine)
        return {{8.95f, 0.48f, steel, all}, {8.93f, 0.77f, dark, all}, {9.05f, 0.78f, dark}, {9.06f, 0.48f, dark}};
    return {{9.00f, 0.46f, dark, all},  {8.90f, 0.53f, steel, all}, {8.90f, 0.58f, dark, all},
            {8.98f, 0.63f, steel, all}, {8.90f, 0.70f, steel, all}, {8.90f, 0.75f, dark, all},
            {9.00f, 0.79f, dark, all},  {9.06f, 0.80f, dark},       {9.06f, 0.46f, dark}};
}

// What a driver sees of a wall that begins ahead, or who looks back at one that has ended.
void AddWallEnd(Mesh& mesh, const RoadLine& line, float along, const std::vector<Edge>& section, int side, bool ended) {
    std::vector<Vector3> corners;
    for (auto& edge : section)
        corners.push_back(line.Surface(along, edge.sideways * side) + Up * (edge.up > 0 ? edge.up : -0.1f));
    const bool turned = (side < 0) != ended;
    if (turned) std::ranges::reverse(corners);
    std::ranges::rotate(corners, turned ? corners.begin() : corners.end() - 1);  // the outer foot sees all others
    AddFace(mesh, corners, Rgb(0x8C857B));
}

// Of the stretch whose lamps are mirrored here, in 1/m, right positive.
float BendAhead(const RoadLine& line, float along) {
    constexpr float Stretch = 100, Least = 20;
    Placement place = line.At(along);
    Vector3 way = line.Surface(std::min(along + Stretch, line.Last()), 0) - place.origin;
    float ahead = std::max(Dot(way, place.forward), Least);
    return 2 * Dot(way, place.right) / (ahead * ahead);
}

}  // namespace

void AddRoadSurface(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    constexpr float Half = 8.65f, Step = 5;
    ForEachPiece(line, [&](float from, float to) {
        Mesh& mesh = scenery.Get((from + to) / 2, Level::Always, "Roads/" + plan.road);
        int rows = static_cast<int>(std::lround((to - from) / Step));
        for (int row = 0; row <= rows; ++row) {
            float along = from + (to - from) * row / rows;
            Placement place = line.At(along);
            float bend = BendAhead(line, along);
            Vector3 across = Normalized(line.Surface(along, 1) - line.Surface(along, -1));
            for (float sideways : {-Half, 0.f, Half}) {
                mesh.AddVertex(line.Surface(along, sideways), Cross(place.forward, across), {sideways, along},
                               {1, 1, 1, land.Lit(along)});
                mesh.uvs2.push_back({std::atan2(place.forward.x, place.forward.z), bend});
            }
            if (row == 0) continue;
            auto last = static_cast<uint32_t>(mesh.positions.size());
            for (uint32_t a : {last - 6, last - 5})
                mesh.AddTriangle(a, a + 3, a + 4), mesh.AddTriangle(a, a + 4, a + 1);
        }
    });
}

void AddBarriers(Scenery& scenery, const RoadLine& line, const LandShape& land) {
    ForEachPiece(line, [&](float from, float to) {
        float middle = (from + to) / 2;
        for (int side : {-1, 1}) {
            bool wild = land.Wild(middle, side);
            auto section = [&](bool fine) { return wild ? Rail(fine) : Concrete(); };
            Extrude(scenery.Get(middle, Level::Near, "Scene/Ground"), line, from, to, 5, section(true), side);
            Extrude(scenery.Get(middle, Level::Middle, "Scene/Ground"), line, from, to, 10, section(false), side);
            Extrude(scenery.Get(middle, Level::Far, "Scene/Ground"), line, from, to, 20, section(false), side);
            for (bool ended : {false, true}) {
                const float beyond = ended ? Scenery::PieceLength : -Scenery::PieceLength;
                if (wild || !land.Wild(middle + beyond, side)) continue;
                for (Level level : {Level::Near, Level::Middle})
                    AddWallEnd(scenery.Get(middle, level, "Scene/Ground"), line, ended ? to : from, Concrete(), side,
                               ended);
            }
            for (float along = from; wild && along < to; along += 4)
                AddBox(scenery.Get(middle, Level::Near, "Scene/Ground"), line.At(along, 9.12f * side),
                       {-0.06f, -0.1f, -0.06f}, {0.06f, 0.74f, 0.06f}, Rgb(0x7E8388), SeenFromRoad(side));
        }
        for (Level level : {Level::Near, Level::Middle, Level::Far}) {
            Mesh& mesh = scenery.Get(middle, level, "Scene/Ground");
            mesh.uvs2.resize(mesh.positions.size());
        }
    });
}

void AddGround(Scenery& scenery, const RoadLine& line, const LandShape& land) {
    constexpr auto& Columns = LandShape::Columns;
    constexpr int Count = std::size(Columns);
    constexpr float Under = 8.5f;  // the asphalt's edge is finer, and lies up to 12 cm nearer to the middle in bends
    ForEachPiece(line, [&](float from, float to) {
        float middle = (from + to) / 2;
        for (int side : {-1, 1}) {
            Mesh& mesh = scenery.Get(middle, Level::Always, "Scene/Ground");
            bool wild = land.Wild(middle, side);
            Paint edge = wild ? Rgb(0x75715A) : Rgb(0x8F887E);
            if (land.Kind(middle, side) == LandKind::Bridge) {
                Paint deck = Rgb(0x8A867E);
                Extrude(mesh, line, from, to, 10,
                        {{Under, -0.02f, edge},
                         {BridgeHalfWidth, 0, deck},
                         {BridgeHalfWidth, -2.4f, Shaded(deck, 0.4f)},
                         {6, -3, {}}},
                        side);
                continue;
            }
            Extrude(
                mesh, line, from, to, 10,
                {{Under, -0.02f, Shaded(edge, 0.8f)}, {9.5f, 0, edge}, {14.5f, 0, Shaded(edge, 0.7f)}, {14.5f, -5, {}}},
                side);
            const int rows = static_cast<int>(std::lround((to - from) / LandShape::Row));  // the last piece is short
            auto first = static_cast<uint32_t>(mesh.positions.size());
            for (int row = 0; row <= rows; ++row)
                for (int column = 0; column < Count; ++column) {
                    float along = from + (to - from) * row / rows, sideways = Columns[column] * side;
                    auto at = [&](float s, float x) { return land.Ground(s, x); };
                    Vector3 point = at(along, sideways);
                    Vector3 normal = Normalized(Cross(at(along + 2, sideways) - at(along - 2, sideways),
                                                      at(along, sideways + 2) - at(along, sideways - 2)));
                    // Where the coarser far land begins it is lit as that is, or a line would be seen.
                    const float far = std::max(Smooth(33, 75, Columns[column]),
                                               Smooth(0, 0.45f, land.Share(LandKind::Bridge, along, sideways)));
                    if (far > 0) normal = Normalized(Lerp(normal, land.FarNormal(point), far));
                    if (column == Count - 1) point.y -= LandShape::Dip;
                    mesh.AddVertex(point, normal, {}, Vector4(land.Color(along, sideways, point, 1 - normal.y), 0));
                    if (row == 0 || column == 0) continue;
                    uint32_t d = first + row * Count + column, c = d - 1, b = d - Count, a = b - 1;
                    if (side > 0)
                        mesh.AddTriangle(a, c, d), mesh.AddTriangle(a, d, b);
                    else
                        mesh.AddTriangle(a, d, c), mesh.AddTriangle(a, b, d);
                }
        }
    });
}

Model FarLand(const RoadLine& line, const LandShape& land) {
    constexpr float Cell = LandShape::Cell, Margin = 900, Covered = 52;
    constexpr int Block = 8;  // cells a side of one mesh
    Vector3 low(1e9f), high(-1e9f);
    for (float along = line.First(); along < line.Last(); along += 20)
        low = glm::min(low, line.Surface(along, 0)), high = glm::max(high, line.Surface(along, 0));
    int left = static_cast<int>(std::floor((low.x - Margin) / Cell)),
        wide = static_cast<int>((high.x + Margin) / Cell) - left;
    int back = static_cast<int>(std::floor((low.z - Margin) / Cell)),
        deep = static_cast<int>((high.z + Margin) / Cell) - back;
    std::vector<std::pair<Vector3, Nearest>> grid;  // with one row more on every side, for the normals
    for (int k = -1; k <= deep + 1; ++k)
        for (int i = -1; i <= wide + 1; ++i) {
            Nearest nearest;
            Vector3 point = land.Node(left + i, back + k, nearest);
            grid.push_back({point, nearest});
        }
    auto node = [&](int i, int k) -> auto& { return grid[(k + 1) * (wide + 3) + i + 1]; };

    Model model;
    for (int k0 = 0; k0 < deep; k0 += Block)
        for (int i0 = 0; i0 < wide; i0 += Block) {
            Mesh mesh;
            std::map<std::pair<int, int>, uint32_t> vertices;
            auto vertex = [&](int i, int k) {
                auto [found, fresh] = vertices.try_emplace({i, k}, static_cast<uint32_t>(mesh.positions.size()));
                if (fresh) {
                    auto& [p, nearest] = node(i, k);
                    Vector3 normal = Normalized(Cross(node(i, k + 1).first - node(i, k - 1).first,
                                                      node(i + 1, k).first - node(i - 1, k).first));
                    Vector3 color = land.Color(nearest.along, nearest.sideways, p, 1 - normal.y);
                    mesh.AddVertex(p, normal, {1, 1}, Vector4(color, 0));
                }
                return found->second;
            };
            for (int k = k0; k < std::min(k0 + Block, deep); ++k)
                for (int i = i0; i < std::min(i0 + Block, wide); ++i) {
                    auto corners = {node(i, k), node(i + 1, k), node(i, k + 1), node(i + 1, k + 1)};
                    auto sunk = [&](auto& c) { return c.first.y < land.Water() - 2; };
                    auto covered = [&](auto& c) {
                        return std::abs(c.second.sideways) < Covered && !land.IsPastEnds(c.first, c.second) &&
                               land.Share(LandKind::Bridge, c.second.along, 1) == 0;
                    };
                    if (std::all_of(corners.begin(), corners.end(), sunk)) continue;
                    if (std::all_of(corners.begin(), corners.end(), covered)) continue;
                    uint32_t a = vertex(i, k), b = vertex(i + 1, k), c = vertex(i, k + 1), d = vertex(i + 1, k + 1);
                    mesh.AddTriangle(a, c, d), mesh.AddTriangle(a, d, b);
                }
            std::string name = "hills_" + std::to_string(model.nodes.size());
            if (!mesh.indices.empty()) model.Add({.name = name, .material = "Scene/Ground"}, std::move(mesh));
        }

    constexpr float Horizon = 2900;  // the roads of a scene lie 6 km apart: their seas must not overlap
    Vector3 middle = (low + high) * 0.5f;
    Mesh sea;
    AddFace(sea,
            {{middle.x - Horizon, land.Water(), middle.z - Horizon},
             {middle.x - Horizon, land.Water(), middle.z + Horizon},
             {middle.x + Horizon, land.Water(), middle.z + Horizon},
             {middle.x + Horizon, land.Water(), middle.z - Horizon}},
            {});
    model.Add({.name = "sea", .material = "Scene/Sea"}, std::move(sea));
    return model;
}

// Pylons on both sides with cables down to the deck, twice on every bridge.
void AddBridges(Scenery& scenery, const RoadPlan& plan, const RoadLine& line) {
    constexpr float Tall = 36, Deep = -30;
    Paint red = Rgb(0xA8371F, 0, 0.05f), cable = Rgb(0xD9D4CA, 0, 0.16f);
    for (size_t i = 0; i + 1 < plan.land.size(); ++i) {
        if (plan.land[i].left != "bridge") continue;
        float from = plan.land[i].from, length = plan.land[i + 1].from - from;
        for (float part : {0.27f, 0.73f}) {
            float along = from + length * part;
            Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
            Placement middle = line.At(along);
            for (int side : {-1, 1}) {
                Placement foot = line.At(along, 11.4f * side);
                AddBox(mesh, foot, {-0.6f, Deep, -0.9f}, {0.6f, Tall, 0.9f}, red, Standing | Faces::Top);
                scenery.shadows.AddBox(foot, {-0.6f, 0, -0.9f}, {0.6f, Tall, 0.9f});
                scenery.plots.Add({"pylon", foot, {0.6f, 0.9f}});
                for (int k = 1; k <= 8; ++k)
                    for (int way : {-1, 1}) {
                        float reach = along + way * k * length * 0.028f;
                        AddRod(mesh,
                               {foot.Point(0.5f * side, Tall - 1 - k * 0.9f, 0), line.At(reach, 10.6f * side).origin},
                               0.07f, 0.07f, 3, cable);
                    }
            }
            for (float high : {11.f, 23.f, Tall - 1.5f})
                AddBox(mesh, middle, {-11.4f, high, -0.7f}, {11.4f, high + 1.5f, 0.7f}, red);
        }
    }
}

Model Walls(const RoadLine& line, const std::string& road) {
    // The first wall stops the car at the barrier's face. The second stands behind it for a car that one fixed step
    // carried too far; it is out of reach otherwise, so that a touch is told once.
    struct Wall {
        const char* name;
        int side;
        float sideways;
    };
    static constexpr Wall walls[] = {
        {"_colliderL", -1, 8.6f}, {"_colliderR", 1, 8.6f}, {"_hitcolliderL", -1, 10.1f}, {"_hitcolliderR", 1, 10.1f}};
    constexpr float Down = 3, High = 5;
    Model model;
    for (auto& wall : walls) {
        Mesh mesh;
        Extrude(mesh, line, line.First(), line.Last(), 5,
                {{wall.sideways, -Down, {}}, {wall.sideways + 0.001f, High, {}}}, wall.side);
        mesh.uvs.clear(), mesh.colors.clear();
        model.Add({.name = road + wall.name}, std::move(mesh));
    }
    return model;
}

}  // namespace Tools
