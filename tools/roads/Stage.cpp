#include "tools/roads/Stage.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iterator>
#include <string>

#include "tools/roads/Plants.h"
#include "tools/roads/Town.h"

namespace Tools {

using namespace Engine;

namespace {

// One mesh for each material, then one node each. A floor that mirrors the rest is a model of its own.
class Set {
public:
    Mesh& operator[](const std::string& material) { return meshes[material]; }
    void Save(const std::string& name) {
        Model stage, floor;
        for (auto& [material, mesh] : meshes)
            (material.ends_with("Floor") ? floor : stage)
                .Add({.name = material.substr(material.rfind('/') + 1), .material = material}, mesh);
        stage.Save("Models/Stage/" + name + ".glb");
        floor.Save("Models/Stage/" + name + "Floor.glb");
    }

private:
    std::map<std::string, Mesh> meshes;
};

void AddFloor(Mesh& mesh, float left, float right, float back, float front, float height, Paint paint) {
    AddFace(mesh, {{left, height, back}, {left, height, front}, {right, height, front}, {right, height, back}}, paint);
}

const Paint Steel = Rgb(0x2A2F37), Dark = Rgb(0x1A1D22), White = Rgb(0xFFF4E4, 0.9f);

// The garage: the car stands at the origin and looks along z.
constexpr float HalfWidth = 11, Back = -9, FrontEnd = 11, Ceiling = 5.8f;

// Stands with its back to a wall; x runs along the wall, z points into the wall.
Placement AtWall(int wall, float along, float away) {
    switch (wall) {
        case 0: return Placement{{along, 0, FrontEnd - away}};
        case 1: return Placement{{HalfWidth - away, 0, -along}}.Turned(90);
        case 2: return Placement{{-along, 0, Back + away}}.Turned(180);
        default: return Placement{{-HalfWidth + away, 0, along}}.Turned(270);
    }
}

void AddWallWithStrips(Set& set, int wall, float from, float to) {
    Placement place = AtWall(wall, 0, 0);
    Mesh& mesh = set["Scene/GarageWall"];
    size_t first = mesh.positions.size();
    constexpr float Foot = -0.3f;  // the floor's mirror, which is blurred, looks a little over its edge
    AddFace(mesh,
            {place.Point(from, Foot, 0), place.Point(from, Ceiling, 0), place.Point(to, Ceiling, 0),
             place.Point(to, Foot, 0)},
            Rgb(0x6E7682));
    for (int i = 0; i < 4; ++i) mesh.uvs[first + i] = {i < 2 ? from : to, i == 1 || i == 2 ? Ceiling : Foot};
    for (float x = from; x <= to + 0.1f; x += (to - from) / 5)
        AddBox(set["Scene/Prop"], place, {x - 0.22f, 0, -0.34f}, {x + 0.22f, Ceiling, 0}, Steel,
               Standing & ~Faces::Front);
}

void AddCabinet(Mesh& mesh, const Placement& place, float width, uint32_t color) {
    float half = width / 2;
    AddBox(mesh, place, {-half, 0.08f, -0.62f}, {half, 0.95f, -0.02f}, Rgb(0x474E59), Standing);
    AddBox(mesh, place, {-half + 0.05f, 0, -0.55f}, {half - 0.05f, 0.08f, -0.05f}, Dark, Standing);
    AddBox(mesh, place, {-half - 0.04f, 0.95f, -0.68f}, {half + 0.04f, 1.02f, 0}, Rgb(0x8A6B4C), Standing);
    for (int row = 0; row < 4; ++row) {
        float low = 0.12f + row * 0.205f;
        AddBox(mesh, place, {-half + 0.04f, low, -0.65f}, {half - 0.04f, low + 0.18f, -0.6f},
               row == 3 ? Rgb(color) : Rgb(0x5A626E), Standing);
        AddRod(mesh, {place.Point(-half + 0.15f, low + 0.13f, -0.66f), place.Point(half - 0.15f, low + 0.13f, -0.66f)},
               0.014f, 0.014f, 3, Rgb(0xB4BAC4));
    }
}

void AddTyres(Mesh& mesh, const Placement& place, int count) {
    for (int i = 0; i < count; ++i) {
        float low = 0.01f + 0.245f * i;
        Placement at = place.Moved(0.03f * (i % 2), low, 0);
        const Paint tread = Rgb(0x17181B), shoulder = Rgb(0x1E2024);
        AddPipe(mesh, {at.Point(0, 0, 0), at.Point(0, 0.04f, 0)}, 0.30f, 0.34f, 18, shoulder);
        AddPipe(mesh, {at.Point(0, 0.04f, 0), at.Point(0, 0.205f, 0)}, 0.34f, 0.34f, 18, tread);
        AddPipe(mesh, {at.Point(0, 0.205f, 0), at.Point(0, 0.245f, 0)}, 0.34f, 0.30f, 18, shoulder);
    }
    std::vector<Vector3> lid;
    for (int k = 0; k < 18; ++k)
        lid.push_back(place.Point(-0.30f * std::cos(Pi * k / 9), 0.245f * count, 0.30f * std::sin(Pi * k / 9)));
    AddFace(mesh, lid, Rgb(0x0C0D0F));
}

void AddShelves(Mesh& mesh, const Placement& place) {
    static constexpr uint32_t colors[] = {0xB0522A, 0x3E5C7A, 0x8C8F94, 0xC9963C, 0x4D5B4A};
    for (float x : {-1.5f, 1.45f}) AddBox(mesh, place, {x, 0, -0.55f}, {x + 0.06f, 2.3f, -0.05f}, Steel, Standing);
    for (int row = 0; row < 4; ++row) {
        float low = 0.25f + row * 0.62f;
        AddBox(mesh, place, {-1.47f, low, -0.58f}, {1.48f, low + 0.04f, -0.02f}, Rgb(0x5A626E));  // ends in the posts
        for (int i = 0; i < 4; ++i) {
            float left = -1.35f + i * 0.70f + 0.05f * (row * i % 3), high = 0.20f + 0.07f * ((row + 2 * i) % 4);
            if ((row + i) % 5 == 4) continue;
            AddBox(mesh, place, {left, low + 0.04f, -0.5f}, {left + 0.52f, low + 0.04f + high, -0.1f},
                   Rgb(colors[(row * 2 + i) % 5]), Standing);
        }
    }
}

void AddLift(Mesh& mesh, const Placement& place) {
    for (int side : {-1, 1}) {
        float x = 1.75f * side;
        AddBox(mesh, place, {x - 0.17f, 0, -0.2f}, {x + 0.17f, 3.6f, 0.2f}, Rgb(0x9C3F16), Standing);
        AddBox(mesh, place, {x - 0.42f, 0, -0.42f}, {x + 0.42f, 0.03f, 0.42f}, Steel, Standing);
        for (int z : {-1, 1})
            AddBox(mesh, place.Moved(x - 0.15f * side, 0.32f, 0).Turned(z * side * 24.f),
                   {side > 0 ? -1.1f : 0, 0, z > 0 ? 0.1f : -0.2f}, {side > 0 ? 0 : 1.1f, 0.09f, z > 0 ? 0.2f : -0.1f},
                   Steel);
    }
    AddBox(mesh, place, {-1.9f, 3.6f, -0.12f}, {1.9f, 3.8f, 0.12f}, Steel);
}

void AddCeiling(Set& set) {
    Mesh& mesh = set["Scene/Prop"];
    AddFace(mesh,
            {{-HalfWidth, Ceiling, FrontEnd},
             {-HalfWidth, Ceiling, Back},
             {HalfWidth, Ceiling, Back},
             {HalfWidth, Ceiling, FrontEnd}},
            Rgb(0x121418));
    for (float z = Back + 1.5f; z < FrontEnd; z += 3)
        AddBox(mesh, {{0, Ceiling, z}}, {-HalfWidth, -0.38f, -0.12f}, {HalfWidth, 0, 0.12f}, Dark);
    for (float x = -6; x <= 6; x += 3) {  // the same five lamps shine in the reflections on the paint
        AddBox(mesh, {{x, Ceiling - 0.85f, 0.5f}}, {-0.22f, 0, -5}, {0.22f, 0.10f, 5}, Dark);
        AddBox(mesh, {{x, Ceiling - 0.86f, 0.5f}}, {-0.17f, -0.02f, -4.9f}, {0.17f, 0.02f, 4.9f}, White, Faces::Bottom);
    }
}

void MakeGarage() {
    Set set;
    AddFloor(set["Scene/GarageFloor"], -HalfWidth, HalfWidth, Back, FrontEnd, 0, Rgb(0x2E3036));
    AddWallWithStrips(set, 0, -HalfWidth, HalfWidth);
    AddWallWithStrips(set, 2, -HalfWidth, HalfWidth);
    AddWallWithStrips(set, 1, -FrontEnd, -Back);
    AddWallWithStrips(set, 3, Back, FrontEnd);
    AddCeiling(set);
    Mesh& props = set["Scene/Prop"];
    AddCabinet(props, AtWall(0, 6.2f, 0.4f), 2.2f, 0xE87A12), AddCabinet(props, AtWall(0, 8.7f, 0.4f), 2.2f, 0xE87A12);
    AddTyres(props, AtWall(0, 3.4f, 0.9f), 4), AddTyres(props, AtWall(0, 2.5f, 0.85f), 3),
        AddTyres(props, AtWall(0, 4.3f, 0.8f), 5);
    AddShelves(props, AtWall(0, -7.4f, 0.4f)), AddShelves(props, AtWall(3, 7.2f, 0.4f));
    AddCabinet(props, AtWall(1, -5, 0.4f), 2.6f, 0x1F8FA8), AddCabinet(props, AtWall(1, 5.5f, 0.4f), 2.6f, 0xE87A12);
    AddTyres(props, AtWall(1, 2.6f, 0.8f), 4), AddTyres(props, AtWall(3, -4.5f, 0.8f), 3);
    AddCabinet(props, AtWall(2, 5, 0.4f), 2.4f, 0xE87A12), AddShelves(props, AtWall(2, -6, 0.4f));
    AddLift(props, Placement{{-8.4f, 0, -6.4f}}.Turned(45));  // a camera goes round the car without meeting it
    struct Neon {
        int wall;
        float along, low, width;
        int picture;
    };
    constexpr float Low = 1.4f;  // between the car's roof and its name, also on a long phone
    // The first hangs beside the car that the garage shows, and before its table of figures.
    for (auto& sign :
         {Neon{0, 3.6f, 1.45f, 2.3f, 0}, Neon{2, 0, Low, 3, 5}, Neon{1, -1, Low, 2.8f, 4}, Neon{3, 1, Low, 2.8f, 2}}) {
        Placement place = AtWall(sign.wall, sign.along, 0.12f);
        auto at = [&](float x, float y) { return place.Point(x * sign.width / 2, sign.low + y * sign.width / 4, 0); };
        AddSign(set["Scene/Sign"], {at(-1, 0), at(-1, 1), at(1, 1), at(1, 0)}, Signs::Shop(sign.picture), 1);
    }
    set.Save("Garage");
}

// The shine around a lamp.
void AddGlow(Set& set, Vector3 place, float size) {
    Mesh& glow = set["Scene/Glow"];
    auto first = static_cast<uint32_t>(glow.positions.size());
    for (Vector2 corner : {Vector2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
        glow.AddVertex(place, Up, corner, {1, 0.8f, 0.5f, 1});
        glow.uvs2.push_back({size, 0});
    }
    glow.AddTriangle(first, first + 1, first + 2), glow.AddTriangle(first, first + 2, first + 3);
}

// A house with its lit windows; `kind` tells which of them.
void AddHouse(Set& set, const Placement& place, float half, float high, float shade, int kind) {
    Mesh& town = set["Scene/Building"];
    size_t first = town.positions.size();
    AddBox(town, place, {-half, 0, -half}, {half, high, half}, Shaded(Rgb(0x8E8378), shade), Standing & ~Faces::Front);
    for (size_t k = first; k < town.positions.size(); ++k) {
        Vector3 own = town.positions[k] - place.origin;
        bool right = Dot(own, place.right) > 0, ahead = Dot(own, place.forward) > 0,
             side = std::abs(Dot(town.normals[k], place.right)) > 0.5f;
        town.uvs[k] = {(side ? ahead : right) ? std::round(half / 1.45f) : 0, own.y > 1 ? std::round(high / 3.4f) : 0};
        town.uvs2.push_back({float(kind), 9});
    }
}

// What closes the terrace towards the land, where the hub's camera looks when it goes round: a wall with a gate, the
// road that climbs away behind it, a kiosk, palms, and hills on all sides but the sea's.
class TerraceBack {
public:
    TerraceBack(Set& set, float width, float near, float edge, float sea)
        : set(set), width(width), near(near), edge(edge), sea(sea) {}

    void Add() {
        AddHills();
        AddWalls();
        AddVillas();
        AddBulbs();
        AddKiosk({{14.5f, 0.35f, near - 3.4f}});  // by the road: the hub's camera goes up to the wall
        uint32_t seed = 30;
        for (float x : {-22.f, -15.5f, -9.f, 9.5f, 20.f})
            AddPalm(set["Scene/Foliage"], {{x, 0, near - 1.6f}}, 6 + seed % 3, seed, 1), ++seed;
        for (float x : {-18.f, -12.f, 24.f}) AddBush(set["Scene/Foliage"], {{x, 0, near + 0.8f}}, 1.6f, seed++, 1);
    }

private:
    static constexpr float Gate = 5;    // half as wide as the opening
    static constexpr float Valley = 7;  // the same of the level ground along the road
    // So far the terrace goes on behind it, level: brake races look back there, and cars light the ground.
    static constexpr float Doorstep = 5;

    float Height(float x, float z) const {
        const float away = std::max(near - z, 0.f), besideRoad = std::max(std::abs(x) - Valley, 0.f);
        const float aside = 1 - std::exp(-besideRoad * besideRoad / 160);
        return 0.055f * std::max(away - Doorstep, 0.f) +
               aside * (0.30f * away + 2.2f * std::sin(0.05f * x + 0.03f * z) * away / 60) - 0.04f;
    }

    // The same on the hills as they are drawn, with large faces.
    float Ground(float x, float z) const {
        size_t i = 1, j = 1;
        while (i + 1 < std::size(columns) && columns[i] < x) ++i;
        while (j + 1 < std::size(rows) && rows[j] > z) ++j;
        const float right = (x - columns[i - 1]) / (columns[i] - columns[i - 1]),
                    back = (z - rows[j - 1]) / (rows[j] - rows[j - 1]);
        auto across = [&](float row) { return Lerp(Height(columns[i - 1], row), Height(columns[i], row), right); };
        return Lerp(across(rows[j - 1]), across(rows[j]), back);
    }

    void AddHills() {
        for (size_t i = 0; i + 1 < std::size(columns); ++i)
            for (size_t j = 0; j + 1 < std::size(rows); ++j) {
                auto at = [&](size_t column, size_t row) {
                    return Vector3(columns[column], Height(columns[column], rows[row]), rows[row]);
                };
                AddFace(set["Scene/Ground"], {at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1)},
                        Shaded(Rgb(0x686A44, 1, 1), 0.92f + 0.05f * ((i + j) % 3)));
            }
        for (size_t j = 1; j + 1 < std::size(rows); ++j) {  // the road
            auto at = [&](float x, float z) { return Vector3(x, z < rows[1] ? Height(0, z) + 0.12f : 0, z); };
            AddFace(set["Scene/Prop"],
                    {at(-3.6f, rows[j]), at(3.6f, rows[j]), at(3.6f, rows[j + 1]), at(-3.6f, rows[j + 1])},
                    Rgb(0x53535A));
        }
        AddFloor(set["Scene/LookoutFloor"], -Gate, Gate, rows[1], near, 0, Rgb(0x34353A));
        const Vector3 corner(width, -0.3f, edge), shore(260, sea - 1, edge + 70);
        auto mirrored = [](Vector3 p) { return Vector3(-p.x, p.y, p.z); };
        AddFace(set["Scene/Ground"], {mirrored(shore), shore, corner, mirrored(corner)}, Rgb(0x4E5A30, 1, 1));
        for (bool left : {false, true}) {  // down to the sea on both sides, too; the hills begin above its end
            std::vector<Vector3> face = {corner, shore, {260, -0.1f, near - 1}, {width, -0.1f, near - 1}};
            if (left) std::ranges::transform(face, face.begin(), mirrored), std::ranges::reverse(face);
            AddFace(set["Scene/Ground"], face, Rgb(0x62653F, 1, 1));
        }
    }

    void AddWalls() {
        Mesh& props = set["Scene/Prop"];
        const Paint stone = Rgb(0x8C8378), cap = Rgb(0xA79D90);
        auto wall = [&](Vector3 low, Vector3 high) {
            AddBox(props, {}, low, high, stone, Standing);
            const Vector3 from(low.x - 0.06f, high.y, low.z - 0.06f),
                to(high.x + 0.06f, high.y + 0.09f, high.z + 0.06f);
            AddBox(props, {}, from, to, cap, AllFaces & ~Top);
            // The camera sees it edge-on: as bright as the sun makes it, it would be a row of dashes.
            AddBox(props, {}, from, to, Shaded(cap, 0.47f), Top);
        };
        for (float side : {-1.f, 1.f}) {
            const float from = side < 0 ? -width : Gate, to = side < 0 ? -Gate : width;
            wall({from, 0, near}, {to, 1.0f, near + 0.35f});
            wall({side * width - 0.18f, 0, near}, {side * width + 0.18f, 1.0f, edge});
            const float post = side * (Gate + 0.35f);
            wall({post - 0.4f, 0, near - 0.2f}, {post + 0.4f, 2.7f, near + 0.55f});
            AddBox(props, {{post, 2.8f, near + 0.17f}}, {-0.16f, 0, -0.16f}, {0.16f, 0.34f, 0.16f},
                   Rgb(0xFFDDA0, 0.2f, 1));
            AddGlow(set, {post, 2.97f, near + 0.17f}, 1.5f);
        }
    }

    // Up the slope on both sides of the road, each with its own path lamp.
    void AddVillas() {
        Random random(4);
        for (int i = 0; i < 34; ++i) {
            const float side = i % 2 ? 1.f : -1.f, x = side * random.Range(13, 88), z = near - random.Range(26, 92);
            const float half = random.Range(3.5f, 6.5f), high = random.Range(3.6f, 8.5f), corner = 1.3f * half;
            const float foot = std::min(Ground(x - corner, z + corner), Ground(x + corner, z + corner)) - 0.3f;
            AddHouse(set, Placement{{x, foot, z}}.Turned(random.Range(150, 210)), half, Ground(x, z) + high - foot,
                     random.Range(0.95f, 1.5f), i);
            const float aside = x + side * (half + 1), palm = x - side * (half + 2);
            const Vector3 lamp(aside, Ground(aside, z + half + 1) + 2.5f, z + half + 1);
            AddRod(set["Scene/Prop"], {lamp - Up * 3.f, lamp - Up * 0.1f}, 0.06f, 0.05f, 4, Steel);
            AddGlow(set, lamp, 1.6f);
            if (i % 3 == 0) AddPalm(set["Scene/Foliage"], {{palm, Ground(palm, z + 3) - 0.3f, z + 3}}, 6.5f, 60 + i, 1);
        }
        for (int i = 0; i < 9; ++i) {
            const float x = i % 2 ? 4.6f : -4.6f, z = near - 8 - 10.f * i, foot = Height(0, z);
            AddRod(set["Scene/Prop"], {{x, foot - 0.5f, z}, {x, foot + 4, z}}, 0.06f, 0.05f, 4, Steel);
            AddGlow(set, {x, foot + 4.1f, z}, 2.0f);
        }
    }

    // Strings of bulbs from post to post, over the wall.
    void AddBulbs() {
        Mesh& props = set["Scene/Prop"];
        constexpr float First = Gate + 0.35f, Span = 5, High = 3.3f, Sag = 0.75f;
        for (float side : {-1.f, 1.f})
            for (float from = First; from + Span < width; from += Span) {
                AddRod(props, {{side * (from + Span), 0, near + 0.2f}, {side * (from + Span), High, near + 0.2f}},
                       0.05f, 0.04f, 4, Steel);
                std::vector<Vector3> cord;
                const float start = from > First ? High : 3.1f;  // the first one hangs on the lamp of the gate
                for (int i = 0; i <= 8; ++i) {
                    const float t = i / 8.f, y = Lerp(start, High, t) - 4 * Sag * t * (1 - t);
                    cord.push_back({side * (from + Span * t), y, near + 0.2f});
                }
                AddRod(props, cord, 0.012f, 0.012f, 3, Steel);
                for (int i = 1; i < 8; ++i) {
                    const Vector3 at = cord[i] - Up * 0.05f;
                    AddBox(props, {at}, {-0.05f, -0.07f, -0.05f}, {0.05f, 0.05f, 0.05f}, Rgb(0xFFD090, 0.5f, 1));
                    if (i % 2 == 0) AddGlow(set, at, 0.7f);
                }
            }
    }

    void AddKiosk(const Placement& place) {
        Mesh& props = set["Scene/Prop"];
        AddBox(props, place, {-2.1f, -0.3f, -1.2f}, {2.1f, 2.7f, 1.2f}, Rgb(0x2F6F78), Standing);
        AddBox(props, place, {-2.4f, 2.7f, -1.5f}, {2.4f, 2.86f, 1.9f}, Rgb(0xD9CFC0));
        AddBox(props, place, {-1.6f, 1.05f, 1.2f}, {1.6f, 2.2f, 1.22f}, Rgb(0xFFD79A, 0.35f, 0.8f), Faces::Front);
        AddBox(props, place, {-1.8f, 0.95f, 1.2f}, {1.8f, 1.03f, 1.6f}, Rgb(0xB07B4A));
        for (int i = 0; i < 8; ++i) {  // its awning
            const float left = -2 + 0.5f * i;
            AddFace(props,
                    {place.Point(left + 0.5f, 2.62f, 1.22f), place.Point(left, 2.62f, 1.22f),
                     place.Point(left, 2.25f, 2.2f), place.Point(left + 0.5f, 2.25f, 2.2f)},
                    i % 2 ? Rgb(0xF2EEE6) : Rgb(0xD8492A));
        }
    }

    Set& set;
    const float width, near, edge, sea;
    const float columns[14] = {-260, -150, -85, -48, -27, -14, -Valley, Valley, 14, 27, 48, 85, 150, 260};
    const float rows[6] = {near, near - Doorstep, near - 14, near - 34, near - 62, near - 110};
};

// A terrace above the bay at sunset: the light preset "evening" has its sun ahead, to the left of z.
void MakeLookout() {
    constexpr float Width = 26, Near = -30, Edge = 11.5f, SeaBelow = -26;
    Set set;
    AddFloor(set["Scene/LookoutFloor"], -Width, Width, Near, Edge, 0, Rgb(0x34353A));
    Mesh& props = set["Scene/Prop"];
    Placement edge{{0, 0, Edge}};
    AddBox(props, edge, {-Width, -6, 0}, {Width, 0.16f, 0.9f}, Rgb(0x8C8378), AllFaces);
    std::vector<Vector3> railing;
    for (int i = 0; i <= 20; ++i) {
        railing.push_back({-Width + 2.6f * i, 0, Edge + 0.35f});
        AddRod(props, {railing[i] + Up * 0.1f, railing[i] + Up * 1.1f}, 0.05f, 0.05f, 4, Steel);
    }
    for (float y : {0.52f, 0.80f, 1.10f}) {
        std::vector<Vector3> rail = railing;
        for (auto& point : rail) point.y = y;
        AddRod(props, rail, 0.035f, 0.035f, 3, Steel);
    }
    uint32_t seed = 5;
    for (Vector3 palm :
         {Vector3(-12.5f, 0.1f, 13.5f), {-17, 0.1f, 12.9f}, {14, 0.1f, 13.3f}, {19, 0.1f, 13}, {24, 0, 5}, {-24, 0, 3}})
        AddPalm(set["Scene/Foliage"], {palm}, 6.5f + seed % 4, seed, 2), ++seed;
    for (float x : {-21.f, -9.5f, 10.5f, 21.5f}) {
        AddRod(props, {{x, 0, Edge + 0.6f}, {x, 3.4f, Edge + 0.6f}}, 0.06f, 0.05f, 6, Steel);
        AddBox(props, {{x, 3.4f, Edge + 0.6f}}, {-0.16f, 0, -0.16f}, {0.16f, 0.34f, 0.16f}, Rgb(0xFFDDA0, 0.2f, 1));
        AddGlow(set, {x, 3.57f, Edge + 0.6f}, 1.5f);
    }
    TerraceBack(set, Width, Near, Edge, SeaBelow).Add();
    // The bay, and the town on its shore.
    AddFloor(set["Scene/Sea"], -4000, 4000, -200, 4000, SeaBelow, {});
    // Two tongues of land carry the town.
    for (int side : {-1, 1})
        for (int k = -1; k < 12; ++k) {
            auto at = [&](float t, float far, float high) {
                return Vector3(side * std::sin(t) * far, SeaBelow + high, std::cos(t) * far);
            };
            float a = 0.2f + 0.09f * k, b = a + 0.09f;
            std::vector<Vector3> shore = {at(a, 495, -1), at(a, 540, 1.5f), at(b, 540, 1.5f), at(b, 495, -1)};
            std::vector<Vector3> inland = {at(a, 540, 1.5f), at(a, 1050, 7), at(b, 1050, 7), at(b, 540, 1.5f)};
            if (k < 0) {  // both ends are a point that runs out under the water
                const Vector3 tip = at(a, 720, -1);
                shore = {tip, at(b, 540, 1.5f), at(b, 495, -1)}, inland = {tip, at(b, 1050, 7), at(b, 540, 1.5f)};
            } else if (k == 11) {
                const Vector3 tip = at(b, 720, -1);
                shore = {at(a, 495, -1), at(a, 540, 1.5f), tip}, inland = {at(a, 540, 1.5f), at(a, 1050, 7), tip};
            }
            for (auto* face : {&shore, &inland}) {
                if (side < 0) std::reverse(face->begin(), face->end());
                AddFace(set["Scene/Ground"], *face, Rgb(0x454A38, 1, 1));
            }
        }
    Random random(9);
    for (int i = 0; i < 260; ++i) {
        float turn = random.Range(0.25f, 1.15f) * (random.Chance(0.35f) ? -1 : 1), far = random.Range(520, 980);
        Placement place =
            Placement{{std::sin(turn) * far, SeaBelow - 1, std::cos(turn) * far}}.Turned(turn * RadiansToDegrees);
        float half = random.Range(7, 13), high = random.Range(8, 26) + (random.Chance(0.2f) ? random.Range(10, 46) : 0);
        AddHouse(set, place, half, high, random.Range(0.7f, 1.2f), i);
    }
    set.Save("Lookout");
}

// Turns about z, the way that it blows. 1.1 m across.
void MakeFan() {
    Mesh mesh;
    AddBox(mesh, {}, {-0.09f, -0.09f, -0.05f}, {0.09f, 0.09f, 0.07f}, Rgb(0xC9CED6));
    constexpr int Blades = 5;
    for (int i = 0; i < Blades; ++i) {
        const float a = 2 * Pi * i / Blades;
        auto at = [a](float out, float aside, float z) {
            return Vector3(std::cos(a) * out - std::sin(a) * aside, std::sin(a) * out + std::cos(a) * aside, z);
        };
        const std::vector<Vector3> blade = {at(0.08f, -0.05f, -0.03f), at(0.08f, 0.05f, 0.03f), at(0.55f, 0.13f, 0.05f),
                                            at(0.55f, -0.13f, -0.05f)};
        AddFace(mesh, blade, Rgb(0x9AA1AB));
        AddFace(mesh, {blade.rbegin(), blade.rend()}, Rgb(0x9AA1AB));
    }
    Model fan;
    fan.Add({.name = "fan", .material = "Scene/Prop"}, mesh);
    fan.Save("Models/Stage/Fan.glb");
}

}  // namespace

void MakeStage() {
    std::filesystem::create_directories("Models/Stage");
    MakeGarage();
    MakeLookout();
    MakeFan();
}

}  // namespace Tools
