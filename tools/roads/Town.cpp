#include "tools/roads/Town.h"

#include <algorithm>
#include <cmath>

#include "tools/roads/Plants.h"
#include "tools/roads/Random.h"

namespace Tools {

using namespace Engine;

namespace {

constexpr float Storey = 3.4f, WindowWidth = 2.9f;

struct House {
    Placement place;  // middle of the front's foot, facing away from the road
    float width, depth;
    int storeys, seed;
    bool shops;
    Vector3 color;
};

// Walls carry cells as UV: one unit is a window or a storey, so the shader can draw whole windows only.
void AddWall(Mesh& mesh, Vector3 a, Vector3 b, const House& house, bool front) {
    float windows = std::max(1.f, std::round(Distance(a, b) / WindowWidth)), storeys = house.storeys;
    Vector3 high = Up * (Storey * storeys), normal = Normalized(Cross(Up, b - a));
    auto first = static_cast<uint32_t>(mesh.positions.size());
    Vector3 low = Up * -8.f;  // down into sloping ground
    const std::pair<Vector3, Vector2> corners[] = {{a + low, {0, low.y / Storey}},
                                                   {a + high, {0, storeys}},
                                                   {b + high, {windows, storeys}},
                                                   {b + low, {windows, low.y / Storey}}};
    for (auto& [corner, cell] : corners) {
        mesh.AddVertex(corner, normal, cell, Vector4(house.color, 0));
        mesh.uvs2.push_back({float(house.seed), storeys + (front && house.shops ? 0.5f : 0.f)});
    }
    mesh.AddTriangle(first, first + 1, first + 2), mesh.AddTriangle(first, first + 2, first + 3);
}

void AddBody(Mesh& mesh, const House& house) {
    float w = house.width / 2, d = house.depth;
    Vector3 corners[] = {house.place.Point(-w, 0, 0), house.place.Point(-w, 0, d), house.place.Point(w, 0, d),
                         house.place.Point(w, 0, 0)};
    AddWall(mesh, corners[0], corners[3], house, true);
    for (int i = 0; i < 3; ++i) AddWall(mesh, corners[i + 1], corners[i], house, false);
    Vector3 high = Up * (Storey * house.storeys);
    size_t first = mesh.positions.size();
    AddFace(mesh, {corners[0] + high, corners[1] + high, corners[2] + high, corners[3] + high}, {house.color});
    for (size_t i = first; i < mesh.positions.size(); ++i) mesh.uvs2.push_back({float(house.seed), 0});
}

Vector3 WallColor(Random& random) {
    static constexpr uint32_t colors[] = {0xCFB48C, 0xAD7560, 0x8795A6, 0xD8C9A8, 0x9C6252,
                                          0x6C7F96, 0xC79F70, 0x9C8970, 0xB9C0BC, 0x7E5A56};
    return Rgb(colors[random.Below(std::size(colors))]).color * random.Range(0.70f, 0.88f);
}

class Builder {
public:
    Builder(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land)
        : scenery(scenery), line(line), land(land), random(plan.seed * 77 + 3) {}

    void Build() {
        for (int side : {-1, 1}) {
            FrontRow(side);
            Towers(side, 52, 82, 8, 20, 34);
            Towers(side, 115, 175, 12, 34, 46);
        }
    }

private:
    House Make(float along, float sideways, float width, float depth, int storeys, bool shops) {
        int side = sideways > 0 ? 1 : -1;
        Placement place = line.At(along, sideways);
        place.origin = land.Ground(along, sideways);
        return {place.Turned(side * 90.f), width, depth, storeys, random.Below(900), shops, WallColor(random)};
    }

    void FrontRow(int side) {
        for (float along = line.First(); along < line.Last() - 20;) {
            float width = random.Range(13, 23);
            float middle = along + width / 2;
            if (land.Kind(along, side) != LandKind::Town || land.Kind(along + width, side) != LandKind::Town) {
                along += 5;
                continue;
            }
            House house =
                Make(middle, side * random.Range(17.2f, 18.6f), width, random.Range(11, 16), 3 + random.Below(5), true);
            // Inside a bend there is less room than along the road, or corners would come out of the next house's
            // front.
            house.width *= std::min(1.f, 1 - 18.6f * side * line.Curvature(middle));
            Show(middle, house);
            along += width + (random.Chance(0.25f) ? random.Range(4, 9) : 0.4f);
        }
    }

    void Towers(int side, float near, float far, int lowest, int highest, float gap) {
        for (float along = line.First() + 20; along < line.Last(); along += random.Range(0.8f, 1.7f) * gap) {
            if (land.Kind(along, side) != LandKind::Town) continue;
            float sideways = side * random.Range(near, far), width = random.Range(15, 25), depth = random.Range(14, 22);
            House house = Make(along, sideways, width, depth, lowest + random.Below(highest - lowest), false);
            // In a sharp bend a tower deep in the town could stand on the road's next stretch.
            Vector3 back = house.place.Point(0, 0, depth + 8);
            if (std::abs(line.Find(back).sideways) < near - 6 ||
                std::abs(line.Find(house.place.origin).sideways) < near - 10)
                continue;
            Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Building");
            Raise(mesh, house);
            if (random.Chance(0.6f)) {  // the top steps back
                House top = house;
                top.place = house.place.Moved(0, Storey * house.storeys, depth * 0.18f);
                top.width *= 0.66f, top.depth *= 0.64f, top.storeys = 1 + random.Below(4);
                AddBody(mesh, top);
            }
        }
    }

    void Raise(Mesh& mesh, const House& house) {
        AddBody(mesh, house);
        const float half = house.width / 2;
        scenery.shadows.AddBox(house.place, {-half, 0, 0}, {half, Storey * house.storeys, house.depth});
        scenery.plots.Add({"house", house.place.Moved(0, 0, house.depth / 2), {half, house.depth / 2}});
    }

    void Show(float along, const House& house) {
        uint32_t seed = static_cast<uint32_t>(random.Range(0, 1e6f));
        Raise(scenery.Get(along, Level::Always, "Scene/Building"), house);
        Trim(scenery.Get(along, Level::Near, "Scene/Prop"), house, 2, seed);
        Trim(scenery.Get(along, Level::Middle, "Scene/Prop"), house, 1, seed);
        HangSigns(along, house, seed);
    }

    // What breaks the flat front: ledges, awnings, balconies, a parapet, boxes on the roof.
    void Trim(Mesh& mesh, const House& house, int detail, uint32_t seed) {
        Random own(seed);
        float w = house.width / 2, top = Storey * house.storeys;
        Paint stone = Shaded({house.color}, 0.86f), dark = Shaded({house.color}, 0.45f);
        auto& place = house.place;
        int round = Faces::Standing & ~Faces::Front;  // their undersides would be thinner than a pixel
        AddBox(mesh, place, {-w - 0.18f, top - 0.25f, -0.22f}, {w + 0.18f, top + 0.55f, 0.15f}, stone, round);
        if (detail == 2)
            AddBox(mesh, place, {-w - 0.05f, Storey * 1.0f - 0.12f, -0.20f}, {w + 0.05f, Storey * 1.0f + 0.14f, 0},
                   stone, round);
        AddBox(mesh, place, {-w, -1, -0.10f}, {w, 0.42f, 0}, dark, round & ~Faces::Top);  // as its top would be
        float lift = own.Range(-0.5f, 0.3f) * w;
        AddBox(mesh, place, {lift - 1.6f, top, 3.5f}, {lift + 1.6f, top + 2.3f, 7}, dark, round);
        Awnings(mesh, house, own);
        if (own.Chance(0.5f)) Balconies(mesh, house, own);
    }

    void Awnings(Mesh& mesh, const House& house, Random& own) {
        static constexpr uint32_t colors[] = {0xC8472B, 0x2F7F86, 0xE0A93A, 0x3E5C94, 0x9C2F45, 0x4E8050};
        int count = std::max(1, static_cast<int>(house.width / 6.2f));
        for (int i = 0; i < count; ++i) {
            Paint cloth = Rgb(colors[own.Below(std::size(colors))], 0, 0.10f), white = Rgb(0xE9E0D0, 0, 0.10f);
            if (own.Chance(0.3f)) continue;
            float from = -house.width / 2 + (i + 0.10f) * house.width / count,
                  to = -house.width / 2 + (i + 0.90f) * house.width / count;
            constexpr int Stripes = 5;
            for (int k = 0; k < Stripes; ++k) {
                float a = from + (to - from) * k / Stripes, b = from + (to - from) * (k + 1) / Stripes;
                Paint paint = k % 2 ? white : cloth;
                auto at = [&](float x, float y, float z) { return house.place.Point(x, y, z); };
                AddFace(mesh, {at(a, 2.45f, -1.5f), at(a, 3.0f, 0), at(b, 3.0f, 0), at(b, 2.45f, -1.5f)}, paint);
                AddFace(mesh, {at(a, 2.2f, -1.5f), at(a, 2.45f, -1.5f), at(b, 2.45f, -1.5f), at(b, 2.2f, -1.5f)},
                        Shaded(paint, 0.85f));
            }
        }
    }

    void Balconies(Mesh& mesh, const House& house, Random& own) {
        float windows = std::max(1.f, std::round(house.width / WindowWidth)), cell = house.width / windows;
        int first = own.Below(2);
        for (int floor = 2; floor < house.storeys; ++floor)
            for (int i = first; i < windows; i += 3) {
                float left = -house.width / 2 + i * cell + 0.15f, right = left + cell - 0.3f,
                      foot = Storey * floor + 0.12f;
                AddBox(mesh, house.place, {left, foot, -1.05f}, {right, foot + 0.14f, 0}, Shaded({house.color}, 0.7f),
                       AllFaces & ~Faces::Front);
                AddBox(mesh, house.place, {left, foot + 0.14f, -1.05f}, {right, foot + 1.0f, -0.98f}, Rgb(0x3A4048),
                       Faces::Back | Faces::Left | Faces::RightSide);
            }
    }

    void HangSigns(float along, const House& house, uint32_t seed) {
        Random own(seed + 5);
        auto at = [&](float x, float y, float z) { return house.place.Point(x, y, z); };
        int count = std::max(1, static_cast<int>(house.width / 6.2f));
        const float ahead = Dot(house.place.right, line.At(along).forward) > 0 ? 1 : -1;
        for (int i = 0; i < count; ++i) {  // as the row of houses goes on
            float middle = ahead * ((i + 0.5f) / count - 0.5f) * house.width, half = 2.0f, low = Storey - 0.36f,
                  high = low + 1.0f;
            shop = (shop + 1 + own.Below(Signs::Shops - 1)) % Signs::Shops;  // never two of a kind side by side
            auto picture = Signs::Shop(shop);
            for (Level level : {Level::Near, Level::Middle})
                AddSign(scenery.Get(along, level, "Scene/Sign"),
                        {at(middle - half, low, -0.26f), at(middle - half, high, -0.26f),
                         at(middle + half, high, -0.26f), at(middle + half, low, -0.26f)},
                        picture, 0.9f);
        }
        if (!own.Chance(0.55f) || house.storeys < 4) return;
        // A tall sign that stands out from the wall, so that a driver reads it.
        float x = (own.Chance(0.5f) ? -1 : 1) * (house.width / 2 - 1.2f), low = Storey * 1.5f, high = low + 6.4f;
        upright = (upright + 1 + own.Below(Signs::Uprights - 1)) % Signs::Uprights;
        auto picture = Signs::Upright(upright);
        for (Level level : {Level::Near, Level::Middle, Level::Far}) {
            Mesh& mesh = scenery.Get(along, level, "Scene/Sign");
            AddSign(mesh,
                    {at(x - 0.16f, low, -0.25f), at(x - 0.16f, high, -0.25f), at(x - 0.16f, high, -1.85f),
                     at(x - 0.16f, low, -1.85f)},
                    picture, 1);
            AddSign(mesh,
                    {at(x + 0.16f, low, -1.85f), at(x + 0.16f, high, -1.85f), at(x + 0.16f, high, -0.25f),
                     at(x + 0.16f, low, -0.25f)},
                    picture, 1);
        }
        for (Level level : {Level::Near, Level::Middle})
            AddBox(scenery.Get(along, level, "Scene/Prop"), house.place, {x - 0.11f, low - 0.1f, -1.95f},
                   {x + 0.11f, high + 0.1f, -0.1f}, Rgb(0x23262C));
    }

    Scenery& scenery;
    const RoadLine& line;
    const LandShape& land;
    Random random;
    int shop = 0, upright = 0;  // the last ones
};

}  // namespace

void AddTown(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    Builder(scenery, plan, line, land).Build();
}

// What can't give way goes first.
void Furnish(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    AddBridges(scenery, plan, line);
    AddTown(scenery, plan, line, land);
    AddLandmarks(scenery, plan, line, land);
    AddRoadside(scenery, plan, line, land);
    AddPlants(scenery, plan, line, land);
    AddPeople(scenery, plan, line, land);
}

}  // namespace Tools
