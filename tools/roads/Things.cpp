#include "tools/roads/Things.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <string>

#include "tools/roads/Shapes.h"

namespace Tools {

using namespace Engine;

namespace {

constexpr float Window = -1;  // as a glow: Vehicle.glsl mirrors the sky there
const Paint Black = Rgb(0x17181C), Glass = Rgb(0x1C252E, Window), Chrome = Rgb(0xB9BEC4);
// Its top mirrors the sky: from behind a light line, thinner than a pixel, that blinks.
constexpr int Bumper = AllFaces & ~Faces::Top;
const Paint RedLamp = Rgb(0xB81C12, 0.12f, 0.8f), WhiteLamp = Rgb(0xFFF2DC, 0.15f, 1);

// A plate of the given outline (x and y, clockwise from the front), as thick as told, seen from both sides. An outline
// with a notch begins at its bottom: from there all other corners can be seen.
void AddPlate(Mesh& mesh, const std::vector<Vector2>& outline, float thick, Paint face, Paint edge, float z = 0) {
    std::vector<Vector3> front, back;
    for (auto& p : outline) {
        front.push_back({p.x, p.y, z - thick / 2});
        back.push_back({p.x, p.y, z + thick / 2});
    }
    for (size_t i = 0, count = outline.size(); i < count; ++i) {
        size_t next = (i + 1) % count;
        AddFace(mesh, {front[next], front[i], back[i], back[next]}, edge);
    }
    std::reverse(back.begin() + 1, back.end());
    AddFace(mesh, front, face), AddFace(mesh, back, face);
}

std::vector<Vector2> Round(float radius, int corners, Vector2 middle = Vector2(0), float turn = 0) {
    std::vector<Vector2> outline;
    for (int i = 0; i < corners; ++i) {
        float angle = turn - 2 * Pi * i / corners;
        outline.push_back(middle + Vector2(std::cos(angle), std::sin(angle)) * radius);
    }
    return outline;
}

void AddWheels(Mesh& mesh, float half, float front, float rear, float radius) {
    for (float z : {front, rear})
        for (int side : {-1, 1}) {
            constexpr int Sides = 14;
            AddPipe(mesh, {{side * (half - 0.24f), radius, z}, {side * half, radius, z}}, radius, radius, Sides, Black);
            auto addDisc = [&](float aside, int facing, float share, const Paint& paint) {
                std::vector<Vector3> disc;
                for (int i = 0; i < Sides; ++i) {
                    float turn = facing * 2 * Pi * i / Sides;
                    disc.push_back(Vector3(side * aside, radius, z) +
                                   Vector3(0, std::cos(turn), std::sin(turn)) * (radius * share));
                }
                AddFace(mesh, disc, paint);
            };
            const Paint steel = Rgb(0x8A8D92), shade = Rgb(0x2A2C31);
            const std::pair<float, Paint> discs[] = {{1, Black}, {0.62f, steel}, {0.50f, shade}, {0.24f, steel}};
            float aside = half;
            for (auto& [share, paint] : discs) {  // tyre, rim, the dark between the spokes, hub
                addDisc(aside, side, share, paint);
                aside += 0.012f;
            }
            addDisc(half - 0.24f, -side, 1, Black);  // seen when it is thrown over
        }
}

struct Lamps {
    float width, rear, rearHeight, front, frontHeight;
};
void AddLamps(Mesh& mesh, const Lamps& at) {
    for (int side : {-1, 1}) {
        float left = side * at.width - 0.17f, right = side * at.width + 0.17f;
        AddBox(mesh, {}, {left, at.rearHeight, at.rear - 0.02f}, {right, at.rearHeight + 0.16f, at.rear}, RedLamp,
               Faces::Back);
        AddBox(mesh, {}, {left, at.frontHeight, at.front}, {right, at.frontHeight + 0.15f, at.front + 0.02f}, WhiteLamp,
               Faces::Front);
    }
    const float grille = at.width - 0.22f;
    AddBox(mesh, {}, {-grille, at.frontHeight, at.front}, {grille, at.frontHeight + 0.13f, at.front + 0.01f}, Black,
           Faces::Front);
    const Paint plate = Rgb(0xE4E2DA);
    AddBox(mesh, {}, {-0.26f, at.rearHeight - 0.18f, at.rear - 0.015f}, {0.26f, at.rearHeight - 0.06f, at.rear}, plate,
           Faces::Back);
    AddBox(mesh, {}, {-0.26f, at.frontHeight - 0.16f, at.front}, {0.26f, at.frontHeight - 0.04f, at.front + 0.015f},
           plate, Faces::Front);
}

void Sedan(Mesh& mesh) {
    Paint paint = Rgb(0x8A2F26);
    AddShell(mesh, {},
             {{-2.26f, 0.78f, 0.46f, 0.82f},
              {-2.18f, 0.86f, 0.36f, 0.91f},
              {-1.50f, 0.89f, 0.27f, 0.98f},
              {-0.30f, 0.90f, 0.25f, 0.96f},
              {0.95f, 0.89f, 0.27f, 0.92f},
              {1.75f, 0.88f, 0.30f, 0.82f},
              {2.14f, 0.84f, 0.36f, 0.72f},
              {2.23f, 0.78f, 0.40f, 0.68f}},
             0.02f, [&](int, int) { return paint; });
    constexpr int RoofRear = 1, RoofFront = 4;
    AddShell(
        mesh, {},
        {{-1.78f, 0.76f, 0.86f, 0.95f},
         {-1.05f, 0.79f, 0.86f, 1.42f},
         {-0.42f, 0.80f, 0.86f, 1.47f},
         {-0.34f, 0.80f, 0.86f, 1.47f},
         {0.22f, 0.79f, 0.86f, 1.43f},
         {1.14f, 0.76f, 0.84f, 0.90f}},
        0.16f,
        [&](int strip, int rib) {
            bool below = rib >= RoofRear && rib < RoofFront, pillar = rib == 2;
            return below == (strip > 3) ? paint : pillar ? Black : Glass;
        },
        Faces::Left | Faces::RightSide);
    AddBox(mesh, {}, {-0.86f, 0.22f, -2.05f}, {0.86f, 0.34f, 2.0f}, Black, Standing | Faces::Bottom);
    AddBox(mesh, {}, {-0.7f, 0.27f, 1.95f}, {0.7f, 0.42f, 2.235f}, Black, Bumper);
    AddLamps(mesh, {0.5f, -2.27f, 0.6f, 2.23f, 0.47f});
    AddWheels(mesh, 0.9f, 1.35f, -1.32f, 0.33f);
}

void Van(Mesh& mesh) {
    Paint paint = Rgb(0x66AE9F);
    AddProfile(mesh, {},
               {{-2.6f, 0.42f},
                {2.35f, 0.38f},
                {2.5f, 0.95f},
                {1.75f, 1.25f},
                {1.05f, 2.12f},
                {0.7f, 2.25f},
                {-2.55f, 2.25f},
                {-2.64f, 1.9f}},
               0.98f, paint);
    AddFace(mesh, {{0.8f, 1.3f, 1.76f}, {0.74f, 2.06f, 1.15f}, {-0.74f, 2.06f, 1.15f}, {-0.8f, 1.3f, 1.76f}}, Glass);
    for (int side : {-1, 1})
        AddBox(mesh, {}, {side * 0.99f - 0.005f, 1.28f, 0.35f}, {side * 0.99f + 0.005f, 1.88f, 1.18f}, Glass,
               Faces::Left | Faces::RightSide);
    AddBox(mesh, {}, {-0.985f, 0.95f, -2.6f}, {0.985f, 1.15f, 1.9f}, Rgb(0xEDE4CE), Faces::Left | Faces::RightSide);
    AddBox(mesh, {}, {-0.8f, 1.35f, -2.65f}, {0.8f, 2.0f, -2.6f}, Glass, Faces::Back);
    const Paint seam = Shaded(paint, 0.8f);  // of the doors; narrower or darker ones would blink from afar
    for (float z : {-2.2f, -0.95f, 0.28f})
        AddBox(mesh, {}, {-0.986f, 0.5f, z}, {0.986f, 2.12f, z + 0.04f}, seam, Faces::Left | Faces::RightSide);
    AddBox(mesh, {}, {-0.02f, 0.6f, -2.655f}, {0.02f, 2.1f, -2.6f}, seam, Faces::Back);
    AddBox(mesh, {}, {-1, 0.4f, -2.74f}, {1, 0.6f, -2.5f}, Black, Bumper);
    AddBox(mesh, {}, {-1.0f, 0.28f, -2.55f}, {1.0f, 0.46f, 2.35f}, Black, Standing | Faces::Bottom);
    AddLamps(mesh, {0.78f, -2.66f, 1.05f, 2.48f, 0.72f});
    AddWheels(mesh, 1.0f, 1.6f, -1.65f, 0.36f);
}

void Bus(Mesh& mesh) {
    Paint paint = Rgb(0xE0912A), white = Rgb(0xE6E1D6);
    AddProfile(
        mesh, {},
        {{-5.2f, 0.4f}, {5.2f, 0.4f}, {5.35f, 1.3f}, {5.15f, 2.9f}, {4.9f, 3.05f}, {-5.1f, 3.05f}, {-5.25f, 2.8f}},
        1.25f, paint);
    for (int i = 0; i < 6; ++i) {
        float z = -4.7f + i * 1.62f;
        AddBox(mesh, {}, {-1.26f, 1.45f, z}, {1.26f, 2.55f, z + 1.5f}, Rgb(0x39332A, Window, 1.1f),
               Faces::Left | Faces::RightSide);
    }
    AddBox(mesh, {}, {-1.262f, 0.95f, -5.1f}, {1.262f, 1.25f, 5.1f}, white, Faces::Left | Faces::RightSide);
    AddFace(mesh, {{1.12f, 1.35f, 5.36f}, {1.12f, 2.6f, 5.21f}, {-1.12f, 2.6f, 5.21f}, {-1.12f, 1.35f, 5.36f}}, Glass);
    AddBox(mesh, {}, {-0.8f, 2.62f, 5.18f}, {0.8f, 2.88f, 5.2f}, Rgb(0xFFB43A, 0.2f, 0.9f), Faces::Front);
    AddBox(mesh, {}, {-1.05f, 1.7f, -5.29f}, {1.05f, 2.5f, -5.2f}, Glass, Faces::Back);
    for (int i = 0; i < 4; ++i)  // the engine's grille
        AddBox(mesh, {}, {-0.72f, 1.14f + i * 0.1f, -5.3f}, {0.72f, 1.2f + i * 0.1f, -5.2f}, Black, Faces::Back);
    AddBox(mesh, {}, {-1.27f, 0.4f, -5.36f}, {1.27f, 0.62f, -5.1f}, Black, Bumper);
    AddBox(mesh, {}, {-1.24f, 0.28f, -5.1f}, {1.24f, 0.46f, 5.1f}, Black, Standing | Faces::Bottom);
    AddLamps(mesh, {1.0f, -5.28f, 0.9f, 5.275f, 0.72f});
    AddWheels(mesh, 1.27f, 3.1f, -3.0f, 0.48f);
}

void Truck(Mesh& mesh) {
    Paint paint = Rgb(0x2C5F8A), box = Rgb(0x528FB8), band = Rgb(0xEDE4CE);
    AddProfile(mesh, {}, {{1.9f, 0.55f}, {4.1f, 0.5f}, {4.2f, 1.35f}, {3.9f, 2.5f}, {3.6f, 2.72f}, {1.95f, 2.75f}},
               1.18f, paint);
    AddFace(mesh, {{1.02f, 1.45f, 4.19f}, {1.0f, 2.38f, 3.95f}, {-1.0f, 2.38f, 3.95f}, {-1.02f, 1.45f, 4.19f}}, Glass);
    AddBox(mesh, {}, {-1.19f, 1.5f, 2.6f}, {1.19f, 2.25f, 3.6f}, Glass, Faces::Left | Faces::RightSide);
    AddBox(mesh, {}, {-1.25f, 0.95f, -4.2f}, {1.25f, 3.45f, 1.75f}, box, AllFaces);
    AddBox(mesh, {}, {-1.264f, 1.8f, -3.9f}, {1.264f, 2.5f, 1.5f}, band, Faces::Left | Faces::RightSide);
    const Paint seam = Shaded(box, 0.7f), rail = Rgb(0x9A9DA2);
    constexpr int Sheets = 7;
    for (int i = 1; i < Sheets; ++i) {
        float z = -4.2f + i * 5.95f / Sheets;
        AddBox(mesh, {}, {-1.262f, 1, z}, {1.262f, 3.4f, z + 0.03f}, seam, Faces::Left | Faces::RightSide);
    }
    for (float y : {0.93f, 3.34f})
        AddBox(mesh, {}, {-1.27f, y, -4.21f}, {1.27f, y + 0.12f, 1.76f}, rail, Faces::Left | Faces::RightSide);
    for (float x : {-1.2f, 0.02f}) {  // doors with their bolts
        AddBox(mesh, {}, {x, 1.05f, -4.23f}, {x + 1.18f, 3.35f, -4.2f}, Shaded(box, 0.9f), Faces::Back);
        AddBox(mesh, {}, {x, 1.8f, -4.24f}, {x + 1.18f, 2.5f, -4.2f}, band, Faces::Back);
        AddBox(mesh, {}, {x + 0.56f, 1.05f, -4.27f}, {x + 0.62f, 3.35f, -4.2f}, rail,
               Faces::Back | Faces::Left | Faces::RightSide);
    }
    AddBox(mesh, {}, {-0.97f, 0.55f, -4.15f}, {0.97f, 0.95f, 2}, Black, AllFaces);
    AddBox(mesh, {}, {-1.2f, 0.62f, -4.25f}, {1.2f, 0.8f, -4.1f}, Rgb(0xC9C4B8), Bumper);
    AddLamps(mesh, {0.95f, -4.26f, 0.82f, 4.16f, 0.75f});
    AddWheels(mesh, 1.2f, 3.0f, -2.6f, 0.50f);
}

void AddShadow(Mesh& mesh, float left, float right, float back, float front) {
    constexpr float High = 0.025f;
    AddFace(mesh, {{left, High, back}, {left, High, front}, {right, High, front}, {right, High, back}}, {});
    mesh.uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
}

// Cars have a child for the body and one for the shadow on the ground; the game hides or moves them singly.
void SaveCar(const std::string& name, void (*build)(Mesh&)) {
    Model model;
    Mesh body;
    build(body);
    Vector3 low(1e9f), high(-1e9f);
    for (auto& p : body.positions) low = glm::min(low, p), high = glm::max(high, p);
    Mesh shadow;
    AddShadow(shadow, low.x - 0.45f, high.x + 0.45f, low.z - 0.5f, high.z + 0.5f);
    int root = model.Add({.name = name});
    model.Add({.name = "body", .parent = root, .material = "Scene/Vehicle"}, std::move(body));
    model.Add({.name = "shadow", .parent = root, .material = "Scene/BlobShadow"}, std::move(shadow));
    model.Save("Models/Traffic/" + name + ".glb");
}

// The race stretches it to the width and the height of the finish: it is drawn in a cube of one metre.
void Finish(Mesh& mesh) {
    Paint post = Rgb(0xB52416), white = Rgb(0xF2EEE6, 0.05f, 0.25f), black = Rgb(0x17181C);
    for (int side : {-1, 1})
        AddBox(mesh, {{side * 0.49f, 0, 0}}, {-0.012f, -0.05f, -0.06f}, {0.012f, 0.60f, 0.06f}, post);
    AddBox(mesh, {}, {-0.5f, 0.46f, -0.04f}, {0.5f, 0.60f, 0.04f}, post);
    constexpr int Squares = 28, Rows = 3;
    for (int i = 0; i < Squares; ++i)
        for (int row = 0; row < Rows; ++row) {
            float left = -0.48f + 0.96f * i / Squares, low = 0.475f + 0.11f * row / Rows;
            AddBox(mesh, {}, {left, low, -0.043f}, {left + 0.96f / Squares, low + 0.11f / Rows, 0.043f},
                   (i + row) % 2 ? white : black, Faces::Back | Faces::Front);
        }
}

// On the road, drawn out along it: cameras look at it from low down.
Mesh FinishLine() {
    constexpr float Fields = 14, Rows = 3;
    Mesh mesh;
    for (float x : {0.f, 1.f})
        for (float z : {0.f, 1.f})
            mesh.AddVertex({0.84f * (x - 0.5f), 0.002f, 1.2f * (z - 0.5f)}, Up, {x * Fields, z * Rows});
    mesh.AddTriangle(0, 1, 3), mesh.AddTriangle(0, 3, 2);
    return mesh;
}

void Barrel(Mesh& mesh, uint32_t color) {
    Paint paint = Rgb(color), white = Rgb(0xEDE8DC, 0, 0.15f);
    const float heights[] = {0, 0.28f, 0.46f, 0.64f, 0.82f, 0.98f};
    for (int i = 0; i < 5; ++i)
        AddPipe(mesh, {{0, heights[i], 0}, {0, heights[i + 1], 0}}, 0.31f, 0.31f, 14, i % 2 ? white : paint);
    std::vector<Vector3> lid, floor;
    for (auto& p : Round(0.31f, 14)) {
        lid.push_back({p.x, 0.98f, p.y});
        floor.insert(floor.begin(), Vector3(p.x, 0, p.y));
    }
    AddFace(mesh, lid, Shaded(paint, 0.8f));
    AddFace(mesh, floor, Shaded(paint, 0.6f));
}

void Cone(Mesh& mesh) {
    AddBox(mesh, {}, {-0.23f, 0, -0.23f}, {0.23f, 0.05f, 0.23f}, Rgb(0x2A2C30));
    const float heights[] = {0.05f, 0.26f, 0.42f, 0.56f, 0.74f}, radii[] = {0.17f, 0.125f, 0.09f, 0.06f, 0.025f};
    for (int i = 0; i < 4; ++i)
        AddPipe(mesh, {{0, heights[i], 0}, {0, heights[i + 1], 0}}, radii[i], radii[i + 1], 12,
                i == 1 ? Rgb(0xF4F0E6, 0, 0.2f) : Rgb(0xE8551A));
}

void Barrier(Mesh& mesh) {
    for (float x : {-1.1f, 1.0f}) {
        AddBox(mesh, {}, {x, 0, -0.3f}, {x + 0.1f, 0.08f, 0.3f}, Rgb(0x3A3E45));
        AddBox(mesh, {}, {x, 0, -0.04f}, {x + 0.1f, 1.1f, 0.04f}, Rgb(0x3A3E45), Standing);
    }
    for (float y : {0.35f, 0.78f})
        for (int i = 0; i < 8; ++i) {  // slanted stripes
            float left = -1.2f + 0.3f * i;
            AddPlate(mesh, {{left, y}, {left + 0.06f, y + 0.26f}, {left + 0.36f, y + 0.26f}, {left + 0.3f, y}}, 0.05f,
                     i % 2 ? Rgb(0xF2EEE6, 0, 0.2f) : Rgb(0xC8281A, 0, 0.1f), Rgb(0x8A1C12), -0.06f);
        }
    for (float x : {-0.95f, 0.95f})
        AddPipe(mesh, {{x, 1.1f, 0}, {x, 1.24f, 0}}, 0.07f, 0.07f, 8, Rgb(0xFFB02A, 0.3f, 1));
}

void Checkpoint(Mesh& mesh) {
    Paint ring = Rgb(0x2ED6C4, 0.35f, 0.5f), dark = Rgb(0x123A3C);
    std::vector<Vector3> path;
    for (int i = 0; i <= 24; ++i) path.push_back({std::cos(Pi * i / 12) * 0.85f, std::sin(Pi * i / 12) * 0.85f, 0});
    AddPipe(mesh, path, 0.075f, 0.075f, 6, ring);
    AddPlate(mesh, {{-0.08f, 0.04f}, {0.26f, 0.40f}, {0.40f, 0.26f}, {-0.08f, -0.26f}, {-0.34f, 0.02f}, {-0.2f, 0.16f}},
             0.1f, ring, dark);
}

void Silver(Mesh& mesh) {
    Paint coin = Rgb(0xC4CCD6, 0.12f, 0.2f), edge = Rgb(0x8A93A0, 0.05f);
    AddPlate(mesh, Round(0.5f, 24), 0.11f, coin, edge);
    AddPlate(mesh, Round(0.40f, 24), 0.13f, Rgb(0x98A2B0, 0.06f, 0.1f), edge);
    for (float x : {-0.17f, 0.05f})
        AddPlate(mesh, {{x - 0.05f, -0.2f}, {x + 0.07f, 0.2f}, {x + 0.17f, 0.2f}, {x + 0.05f, -0.2f}}, 0.16f,
                 Rgb(0xF0F4FA, 0.2f, 0.2f), edge);
}

void Gold(Mesh& mesh) {
    Paint edge = Rgb(0xB06A08, 0.08f);
    AddPlate(mesh, Round(0.52f, 6), 0.13f, Rgb(0xF2A81C, 0.2f, 0.2f), edge);
    AddPlate(mesh, Round(0.34f, 6), 0.17f, Rgb(0xFFD25A, 0.3f, 0.2f), edge);
}

void Nitro(Mesh& mesh) {
    Paint blue = Rgb(0x1E7CE0, 0.2f, 0.2f), white = Rgb(0xE8F2FF, 0.15f, 0.2f);
    AddPipe(mesh, {{0, -0.46f, 0}, {0, -0.40f, 0}}, 0.16f, 0.22f, 14, blue);
    AddPipe(mesh, {{0, -0.40f, 0}, {0, -0.12f, 0}}, 0.22f, 0.22f, 14, blue);
    AddPipe(mesh, {{0, -0.12f, 0}, {0, 0.06f, 0}}, 0.222f, 0.222f, 14, white);
    AddPipe(mesh, {{0, 0.06f, 0}, {0, 0.24f, 0}}, 0.22f, 0.22f, 14, blue);
    AddPipe(mesh, {{0, 0.24f, 0}, {0, 0.36f, 0}}, 0.22f, 0.08f, 14, blue);
    AddPipe(mesh, {{0, 0.36f, 0}, {0, 0.50f, 0}}, 0.07f, 0.07f, 8, Chrome);
    AddBox(mesh, {}, {-0.13f, 0.42f, -0.04f}, {0.13f, 0.48f, 0.04f}, Rgb(0xC8281A, 0.1f));
}

void Time(Mesh& mesh) {
    Paint rim = Rgb(0xFF7A1A, 0.25f, 0.25f), face = Rgb(0xF4F1EA, 0.2f, 0.3f), hand = Rgb(0x20242C);
    AddPlate(mesh, Round(0.46f, 24), 0.14f, rim, Rgb(0xB84C0C));
    AddPlate(mesh, Round(0.36f, 24), 0.17f, face, rim);
    AddPlate(mesh, {{-0.03f, -0.03f}, {-0.03f, 0.27f}, {0.03f, 0.27f}, {0.03f, -0.03f}}, 0.2f, hand, hand);
    AddPlate(mesh, {{-0.03f, -0.03f}, {-0.03f, 0.03f}, {0.2f, 0.03f}, {0.2f, -0.03f}}, 0.2f, hand, hand);
    AddBox(mesh, {}, {-0.06f, 0.45f, -0.05f}, {0.06f, 0.57f, 0.05f}, rim);
}

void Chip(Mesh& mesh) {
    Paint board = Rgb(0x19784E, 0.2f, 0.2f), pin = Rgb(0xE6C25A, 0.2f, 0.2f);
    AddPlate(mesh, {{-0.34f, -0.34f}, {-0.34f, 0.34f}, {0.34f, 0.34f}, {0.34f, -0.34f}}, 0.09f, board, Rgb(0x0E4A30));
    AddPlate(mesh, {{-0.19f, -0.19f}, {-0.19f, 0.19f}, {0.19f, 0.19f}, {0.19f, -0.19f}}, 0.15f, Rgb(0x20262E, 0.1f),
             Rgb(0x14181E));
    for (int i = 0; i < 4; ++i)
        for (int side : {-1, 1}) {
            float at = -0.24f + 0.16f * i;
            AddBox(mesh, {}, {at - 0.035f, side * 0.41f - 0.08f, -0.025f}, {at + 0.035f, side * 0.41f + 0.08f, 0.025f},
                   pin);
            AddBox(mesh, {}, {side * 0.41f - 0.08f, at - 0.035f, -0.025f}, {side * 0.41f + 0.08f, at + 0.035f, 0.025f},
                   pin);
        }
}

void NitroLane(Mesh& mesh) {  // an arrow that lies above the road
    for (int i = 0; i < 2; ++i) {
        float z = -0.45f + 0.5f * i;
        Paint paint = Rgb(0x1A84E0, 0.14f, 0.12f);
        AddFace(mesh, {{-0.7f, 0, z - 0.25f}, {-0.7f, 0, z + 0.05f}, {0, 0, z + 0.55f}, {0, 0, z + 0.25f}}, paint);
        AddFace(mesh, {{0, 0, z + 0.25f}, {0, 0, z + 0.55f}, {0.7f, 0, z + 0.05f}, {0.7f, 0, z - 0.25f}}, paint);
    }
}

// A chest of 1 x 0.7 m, and its lid, whose hinge lies along x at the origin.
constexpr uint32_t Gilt = 0xC9993A;
void Chest(Mesh& mesh, uint32_t wood) {
    Paint side = Rgb(wood), band = Rgb(Gilt, 0.1f);
    AddBox(mesh, {}, {-0.5f, 0, -0.35f}, {0.5f, 0.48f, 0.35f}, side, Standing);
    AddBox(mesh, {}, {-0.46f, 0.482f, -0.31f}, {0.46f, 0.482f, 0.31f}, Rgb(0xFFE9A8, 0.5f, 0.6f),
           Top);  // what it holds shines
    for (float x : {-0.32f, 0.32f}) AddBox(mesh, {}, {x - 0.05f, 0, -0.37f}, {x + 0.05f, 0.47f, 0.37f}, band, Standing);
    AddBox(mesh, {}, {-0.52f, 0, -0.37f}, {0.52f, 0.07f, 0.37f}, band);
}
void ChestLid(Mesh& mesh, uint32_t wood) {
    std::vector<Vector2> outline = {{0, 0},         {0.7f, 0},      {0.7f, 0.1f}, {0.58f, 0.22f},
                                    {0.35f, 0.27f}, {0.12f, 0.22f}, {0, 0.1f}};
    AddProfile(mesh, {}, outline, 0.5f, Rgb(wood));
    AddBox(mesh, {}, {-0.08f, -0.1f, 0.69f}, {0.08f, 0.08f, 0.73f}, Rgb(Gilt, 0.1f));
}

}  // namespace

void MakeThings() {
    for (auto folder : {"Models/Traffic", "Models/Track", "Models/Prizes", "Models/Decoration"})
        std::filesystem::create_directories(folder);
    SaveCar("sedan", Sedan), SaveCar("van", Van), SaveCar("bus", Bus), SaveCar("truck", Truck);
    struct Thing {
        const char* name;
        void (*build)(Mesh&);
    };
    static constexpr Thing things[] = {{"Track/Finish", Finish},
                                       {"Track/FinishBarrel", [](Mesh& mesh) { Barrel(mesh, 0xC8281A); }},
                                       {"Track/Barrel", [](Mesh& mesh) { Barrel(mesh, 0xE8721A); }},
                                       {"Track/Cone", Cone},
                                       {"Track/Barrier", Barrier},
                                       {"Track/Shadow", [](Mesh& mesh) { AddShadow(mesh, -0.5f, 0.5f, -0.5f, 0.5f); }},
                                       {"Track/Checkpoint", Checkpoint},
                                       {"Prizes/prize_silver", Silver},
                                       {"Prizes/prize_gold", Gold},
                                       {"Prizes/prize_nitro", Nitro},
                                       {"Prizes/prize_time", Time},
                                       {"Prizes/prize_chip", Chip},
                                       {"Prizes/prize_nitro_lane", NitroLane},
                                       {"Decoration/ChestNormal", [](Mesh& mesh) { Chest(mesh, 0x2F5F8F); }},
                                       {"Decoration/ChestNormalLid", [](Mesh& mesh) { ChestLid(mesh, 0x2F5F8F); }},
                                       {"Decoration/ChestSpecial", [](Mesh& mesh) { Chest(mesh, 0x9A4A1E); }},
                                       {"Decoration/ChestSpecialLid", [](Mesh& mesh) { ChestLid(mesh, 0x9A4A1E); }},
                                       {"Decoration/ChestExclusive", [](Mesh& mesh) { Chest(mesh, 0x6B3A8F); }},
                                       {"Decoration/ChestExclusiveLid", [](Mesh& mesh) { ChestLid(mesh, 0x6B3A8F); }}};
    for (auto& thing : things) {
        Model model;
        Mesh mesh;
        thing.build(mesh);
        std::string name = thing.name;
        model.Add({.name = name.substr(name.rfind('/') + 1), .material = "Scene/Prop"}, std::move(mesh));
        if (name == "Track/Finish") model.Add({.name = "Line", .material = "Scene/FinishLine"}, FinishLine());
        model.Save("Models/" + name + ".glb");
    }
}

}  // namespace Tools
