#include <algorithm>
#include <cmath>

#include "tools/roads/Random.h"
#include "tools/roads/Town.h"

namespace Tools {

using namespace Engine;

namespace {
// Of a picture that fills its place on the sheet: from afar the next one would shine at its edge.
SignPicture WithoutRim(SignPicture whole, int pixels) {
    const float rim = static_cast<float>(pixels) / 1024;
    return {whole.x + rim, whole.y + rim, whole.width - 2 * rim, whole.height - 2 * rim};
}
}  // namespace

// The sheet is eight cells wide and high.
SignPicture Signs::Shop(int number) {
    const bool isFramed = number == 0 || number == 4;
    return WithoutRim({0.5f * (number % 2), 1 - 0.125f * (number / 2 + 1), 0.5f, 0.125f}, isFramed ? 3 : 8);
}
SignPicture Signs::Upright(int number) { return {0.125f * number, 0, 0.125f, 0.5f}; }
SignPicture Signs::Board(int number) {
    static constexpr SignPicture boards[Boards] = {
        {0.5f, 0.375f, 0.25f, 0.125f}, {0.75f, 0.375f, 0.25f, 0.125f}, {0.5f, 0.25f, 0.25f, 0.125f}};
    return boards[number];
}
SignPicture Signs::Billboard(int number) {
    return WithoutRim({0.5f + 0.25f * (number % 2), 0.125f - 0.125f * (number / 2), 0.25f, 0.125f}, 3);
}
SignPicture Signs::Arrow(bool right) { return {right ? 0.75f : 0.875f, 0.25f, 0.125f, 0.125f}; }

void AddSign(Mesh& mesh, const std::vector<Vector3>& corners, SignPicture picture, float glow) {
    Vector3 normal = Normalized(Cross(corners[1] - corners[0], corners[2] - corners[0]));
    auto first = static_cast<uint32_t>(mesh.positions.size());
    float right = picture.x + picture.width, top = picture.y + picture.height;
    const Vector2 uvs[] = {{picture.x, picture.y}, {picture.x, top}, {right, top}, {right, picture.y}};
    for (int i = 0; i < 4; ++i) mesh.AddVertex(corners[i], normal, uvs[i], {glow, glow, glow, 0});
    mesh.AddTriangle(first, first + 1, first + 2), mesh.AddTriangle(first, first + 2, first + 3);
}

namespace {

class Roadside {
public:
    Roadside(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land)
        : scenery(scenery), plan(plan), line(line), land(land), random(plan.seed * 13 + 1) {}

    void Build() {
        for (int side : {-1, 1})
            // The asphalt's shader knows these distances too: every 40 m, staggered.
            for (float along = std::ceil(line.First() / 40) * 40 + (side > 0 ? 20 : 0); along < line.Last();
                 along += 40)
                if (land.Lit(along) > 0.5f) Lamp(along, side);
        for (float along : plan.gantries) Gantry(along);
        Finish();
        for (auto& bend : plan.bends)
            if (std::abs(bend.angle) / bend.length > 0.09f) ArrowBoards(bend);
        for (int side : {-1, 1}) {
            for (float along = line.First() + 10; along < line.Last(); along += random.Range(9, 26))
                if (land.Kind(along, side) == LandKind::Town) Street(along, side);
            for (float along = std::ceil(line.First() / 25) * 25; along < line.Last(); along += 25)
                if (land.Wild(along, side)) Post(along, side);
        }
        for (float along = 260; along < plan.length; along += random.Range(260, 420))
            Billboard(along, random.Chance(0.5f) ? 1 : -1);
    }

private:
    static inline const Paint Glass = Rgb(0x1B232C), SkyInGlass = Rgb(0x5E7A8A);

    Mesh& Props(float along, Level level) { return scenery.Get(along, level, "Scene/Prop"); }

    template <class F>
    void NearAndMiddle(float along, F build) {
        build(Props(along, Level::Near)), build(Props(along, Level::Middle));
    }

    void Lamp(float along, int side) {
        constexpr float Height = 9.3f, Reach = 3;
        Placement place = line.At(along, 10.2f * side);
        Paint steel = Rgb(0x2B2F37), light = Rgb(0xFFE9C0, 0.15f, 1);
        auto at = [&](float inwards, float up) { return place.Point(-inwards * side, up, 0); };
        std::vector<Vector3> post = {at(0, -0.2f), at(0, 7.9f), at(0.35f, 8.9f), at(Reach, Height)};
        AddRod(Props(along, Level::Near), post, 0.11f, 0.05f, 5, steel);
        AddPipe(Props(along, Level::Near), {at(0, -0.1f), at(0, 0.9f)}, 0.19f, 0.17f, 5, steel);
        AddRod(Props(along, Level::Middle), post, 0.11f, 0.05f, 3, steel);
        AddRod(Props(along, Level::Far), {post[0], post[1], post[3]}, 0.11f, 0.06f, 3, steel);
        scenery.plots.Add({"lamp", place, {0.2f, 0.2f}});
        Placement head = place.Moved(-Reach * side, Height, 0);
        for (Level level : {Level::Near, Level::Middle}) {
            AddBox(Props(along, level), head, {-0.65f, -0.02f, -0.17f}, {0.65f, 0.10f, 0.17f}, steel,
                   Standing & ~Faces::Top);
            AddBox(Props(along, level), head, {-0.6f, -0.03f, -0.15f}, {0.6f, 0, 0.15f}, light, Faces::Bottom);
        }
        scenery.shadows.AddPost(place.origin, Height, 0.11f, 0.06f);
        scenery.shadows.AddBox(place, {side > 0 ? -Reach : 0, Height - 0.15f, -0.1f},
                               {side > 0 ? 0 : Reach, Height, 0.1f});
        scenery.AddLamp(head.origin);
        Glow(along, head.origin - Up * 0.1f, 2.4f, {1, 0.86f, 0.62f});
    }

    // A sprite that always faces the camera; the shader spreads its corners by UV and by the size in UV2.
    void Glow(float along, Vector3 middle, float size, Vector3 color) {
        Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Glow");
        auto first = static_cast<uint32_t>(mesh.positions.size());
        for (Vector2 corner : {Vector2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
            mesh.AddVertex(middle, Up, corner, Vector4(color, 1));
            mesh.uvs2.push_back({size, 0});
        }
        mesh.AddTriangle(first, first + 1, first + 2), mesh.AddTriangle(first, first + 2, first + 3);
    }

    void Post(float along, int side) {
        Placement place = line.At(along, 9.6f * side);
        scenery.plots.Add({"post", place, {0.06f, 0.05f}});
        NearAndMiddle(along, [&](Mesh& mesh) {
            AddBox(mesh, place, {-0.06f, -0.3f, -0.05f}, {0.06f, 1.15f, 0.05f}, Rgb(0xE8E6E0),
                   SeenFromRoad(side) | Faces::Top);
            AddBox(mesh, place, {-0.065f, 0.85f, -0.055f}, {0.065f, 1.0f, 0.055f},
                   side > 0 ? Rgb(0xE0431C, 0.1f, 0.7f) : Rgb(0xF4F0E6, 0.1f, 0.7f), SeenFromRoad(side));
        });
    }

    void Street(float along, int side) {
        float pick = random.Unit();
        Placement place = line.At(along, 12.9f * side);
        if (pick < 0.42f) {
            ParkedCar(along, side, place.Turned(random.Range(-2, 2)));
        } else if (pick < 0.62f) {
            Placement bench = place.Turned(90.f * side);
            if (!scenery.plots.Take({"bench", bench.Moved(0, 0, 0.33f), {0.9f, 0.33f}})) return;
            for (float z : {0.f, 0.2f, 0.4f})
                AddBox(Props(along, Level::Near), bench, {-0.9f, 0.42f, z}, {0.9f, 0.48f, z + 0.15f}, Rgb(0x9A6B42),
                       Standing);
            AddBox(Props(along, Level::Near), bench, {-0.9f, 0.6f, 0.6f}, {0.9f, 0.95f, 0.66f}, Rgb(0x9A6B42));
            for (float x : {-0.75f, 0.7f}) {
                AddBox(Props(along, Level::Near), bench, {x, 0, 0}, {x + 0.06f, 0.42f, 0.55f}, Rgb(0x2B2F37), Standing);
                AddBox(Props(along, Level::Near), bench, {x, 0, 0.66f}, {x + 0.06f, 0.9f, 0.7f}, Rgb(0x2B2F37),
                       Standing);  // holds the back
            }
        } else if (pick < 0.85f) {
            if (!scenery.plots.Take({"planter", place, {0.5f, 1.4f}})) return;
            NearAndMiddle(along, [&](Mesh& mesh) {
                // The hedge hangs over the rim, which would be thinner than a pixel.
                AddBox(mesh, place, {-0.5f, 0, -1.4f}, {0.5f, 0.5f, 1.4f}, Rgb(0x8C7F72), Standing & ~Faces::Top);
                AddBox(mesh, place, {-0.53f, 0.47f, -1.43f}, {0.53f, 0.85f, 1.43f}, Rgb(0x5E7F33), Standing);
            });
        }
    }

    // Flank and wheels are there on the road's side only: nobody sees the others.
    void ParkedCar(float along, int side, const Placement& place) {
        static constexpr uint32_t colors[] = {0xDCD2BC, 0x6FA898, 0xB84A34, 0x4C80A6, 0xC79A3C, 0x7A2632, 0x2E4260};
        const int color = random.Below(std::size(colors));
        const Paint paint = Rgb(colors[color]), roof = color % 3 ? paint : Rgb(0xE6DFD0), black = Rgb(0x15161A);
        const float tall = random.Chance(0.3f) ? 0.22f : 0;
        if (!scenery.plots.Take({"car", place, {0.95f, 2.2f}})) return;
        const int seen = SeenFromRoad(side), flank = seen & (Faces::Left | Faces::RightSide);
        Mesh& near = Props(along, Level::Near);
        CarBody(near, place, tall, paint, roof, seen);
        SimpleCarBody(Props(along, Level::Middle), place, tall, paint, roof, flank);
        for (float z : {-1.3f, 1.3f}) Wheel(near, place.Moved(side > 0 ? -0.88f : 0.68f, 0.32f, z), side < 0, black);
        AddBox(near, place, {-1.0f, 0.015f, -2.25f}, {1.0f, 0.02f, 2.25f}, Rgb(0x2E2B28), Faces::Top);
        AddBox(near, place, {-0.26f, 0.5f, -2.15f}, {0.26f, 0.62f, 0}, Rgb(0xE4E2DA), Faces::Back);  // plate
        NearAndMiddle(along, [&](Mesh& mesh) { AddBox(mesh, place, {-0.8f, 0, -2}, {0.8f, 0.4f, 2}, black, seen); });
        for (float x : {-0.72f, 0.42f}) {
            AddBox(near, place, {x, 0.48f, 0}, {x + 0.3f, 0.62f, 2.14f}, Rgb(0xF4EEDC, 0.1f), Faces::Front);
            NearAndMiddle(along, [&](Mesh& mesh) {
                AddBox(mesh, place, {x, 0.64f, -2.14f}, {x + 0.3f, 0.8f, 0}, Rgb(0xB01C12, 0.08f, 0.2f), Faces::Back);
            });
        }
    }

    static void CarBody(Mesh& mesh, const Placement& place, float tall, Paint paint, Paint roof, int seen) {
        AddShell(
            mesh, place,
            {{-2.12f, 0.84f, 0.34f, 0.92f + tall / 3},
             {0.90f, 0.88f, 0.28f, 0.93f},
             {1.85f, 0.86f, 0.30f, 0.80f},
             {2.12f, 0.78f, 0.38f, 0.66f}},
            0.02f, [&](int strip, int) { return strip ? paint : Shaded(paint, 0.6f); }, seen);
        constexpr int Rear = 0, Pillar = 2, Front = 4;
        AddShell(
            mesh, place,
            {{-1.80f - tall, 0.75f, 0.84f, 0.90f},  // within the body, as the front end: no gap to look through
             {-1.10f - tall, 0.78f, 0.86f, 1.42f + tall},
             {-0.45f, 0.78f, 0.86f, 1.42f + tall},
             {-0.35f, 0.78f, 0.86f, 1.42f + tall},
             {0.30f, 0.78f, 0.86f, 1.40f + tall},
             {1.10f, 0.74f, 0.84f, 0.90f}},
            0.16f,
            [&](int strip, int rib) {
                if (rib == Rear || rib == Front) return strip > 3 ? Glass : paint;
                return strip > 2 ? roof : rib == Pillar ? paint : strip == 2 ? SkyInGlass : Glass;
            },
            seen & ~(Faces::Back | Faces::Front));
    }

    static void SimpleCarBody(Mesh& mesh, const Placement& place, float tall, Paint paint, Paint roof, int flank) {
        const float top = 1.38f + tall;
        AddProfile(mesh, place, {{-2.1f, 0.30f}, {2.1f, 0.30f}, {2.1f, 0.70f}, {0.95f, 0.92f}, {-2.1f, 0.94f}}, 0.88f,
                   paint);
        AddProfile(mesh, place, {{-1.75f, 0.92f}, {1.05f, 0.90f}, {0.35f, top}, {-1.15f - tall, top}}, 0.7f, paint);
        AddBox(mesh, place, {-0.7f, top, -1.15f - tall}, {0.7f, top + 0.04f, 0.35f}, roof, Faces::Top);
        for (float z : {-1.15f, -0.35f})
            AddBox(mesh, place, {-0.74f, 0.98f, z}, {0.74f, top - 0.08f, z + 0.7f}, Glass, flank);
        auto pane = [&](float below, float above, float side) {
            auto at = [&](float x, float y, float z) { return place.Point(x * side, y + 0.03f, z + side * 0.03f); };
            AddFace(mesh,
                    {at(0.6f, 0.96f, below), at(0.6f, top, above), at(-0.6f, top, above), at(-0.6f, 0.96f, below)},
                    Glass);
        };
        pane(-1.72f, -1.15f - tall, -1), pane(0.98f, 0.35f, 1);
    }

    static void Wheel(Mesh& mesh, const Placement& place, bool right, Paint black) {
        constexpr int Sides = 8;
        std::vector<Vector3> disc;
        for (int i = 0; i < Sides; ++i) {
            float turn = 2 * Pi * i / Sides * (right ? 1 : -1);
            disc.push_back(place.Point(right ? 0.2f : 0, 0.32f * std::cos(turn), 0.32f * std::sin(turn)));
        }
        AddFace(mesh, disc, black);
        for (Vector3& point : disc)
            point =
                Lerp(point, place.Point(right ? 0.21f : -0.01f, 0, 0), 0.4f) + place.right * (right ? 0.01f : -0.01f);
        AddFace(mesh, disc, Rgb(0x6E737A));
    }

    void ArrowBoards(const Bend& bend) {
        int outside = bend.angle > 0 ? -1 : 1;
        for (float along = bend.at + bend.length * 0.22f; along < bend.at + bend.length * 0.8f; along += 14) {
            Placement place = line.At(along, 10.4f * outside).Turned(outside * -12.f);
            if (!scenery.plots.Take({"arrow", place, {0.66f, 0.06f}})) continue;
            auto at = [&](float x, float y) { return place.Point(x, y, -0.05f); };
            for (Level level : {Level::Near, Level::Middle, Level::Far}) {
                AddSign(scenery.Get(along, level, "Scene/Sign"),
                        {at(-0.62f, 0.95f), at(-0.62f, 2.2f), at(0.62f, 2.2f), at(0.62f, 0.95f)},
                        Signs::Arrow(bend.angle > 0), 0.35f);
                if (level != Level::Far)
                    AddBox(Props(along, level), place, {-0.06f, -0.3f, -0.02f}, {0.06f, 2.2f, 0.06f}, Rgb(0x3A3E45),
                           Standing);
            }
            AddBox(Props(along, Level::Near), place, {-0.66f, 0.91f, -0.04f}, {0.66f, 2.24f, 0}, Rgb(0x15161A));
        }
    }

    void Gantry(float along) {
        Placement place = line.At(along);
        Paint steel = Rgb(0x3B414B);
        scenery.shadows.AddBox(place, {-10, 6.6f, -0.15f}, {10, 8.3f, 0.15f});
        for (int side : {-1, 1}) scenery.plots.Add({"gantry", line.At(along, 10.0f * side), {0.2f, 0.2f}});
        for (Level level : {Level::Near, Level::Middle, Level::Far}) {
            Mesh& mesh = Props(along, level);
            for (int side : {-1, 1})
                AddBox(mesh, line.At(along, 10.0f * side), {-0.2f, -0.3f, -0.2f}, {0.2f, 8.4f, 0.2f}, steel, Standing);
            AddBox(mesh, place, {-10, 8.0f, -0.15f}, {10, 8.3f, 0.15f}, steel);
            AddBox(mesh, place, {-10, 6.6f, -0.15f}, {10, 6.8f, 0.15f}, steel);
            for (float x = -9.8f; level == Level::Near && x < 8; x += 1.95f)
                AddRod(mesh,
                       {place.Point(x, 6.7f, 0), place.Point(x + 0.98f, 8.1f, 0), place.Point(x + 1.95f, 6.7f, 0)},
                       0.05f, 0.05f, 4, steel);
            for (int i = 0; i < Signs::Boards; ++i) {
                float x = -5.5f + 5.5f * i;
                auto at = [&](float dx, float y) { return place.Point(x + dx, y, -0.3f); };
                AddSign(scenery.Get(along, level, "Scene/Sign"),
                        {at(-2.3f, 6.3f), at(-2.3f, 8.6f), at(2.3f, 8.6f), at(2.3f, 6.3f)}, Signs::Board(i), 0.55f);
                AddBox(mesh, place, {x - 2.3f, 6.3f, -0.28f}, {x + 2.3f, 8.6f, -0.2f}, Rgb(0x23262C),
                       AllFaces & ~Faces::Back);
            }
        }
    }

    // The race itself puts its arch there, with a barrel on both sides.
    void Finish() {
        for (int side : {-1, 1}) scenery.plots.Add({"finish", line.At(plan.finish, 11 * side), {1.5f, 0.4f}});
    }

    void Billboard(float along, int side) {
        if (land.Kind(along, side) == LandKind::Town || land.Kind(along, side) == LandKind::Bridge)
            return;  // houses have signs enough
        Placement place = line.At(along, 17.5f * side).Turned(side * 24.f);
        place.origin = land.Ground(along, 17.5f * side);
        float foot = std::max(0.f, line.Surface(along, 0).y - place.origin.y) + 3.4f;
        auto at = [&](float x, float y) { return place.Point(x, foot + y, -0.12f); };
        scenery.shadows.AddBox(place, {-4.75f, foot, -0.1f}, {4.75f, foot + 4.7f, 0.15f});
        scenery.billboards.push_back({along, 17.5f * side});
        scenery.plots.Add({"billboard", place, {4.75f, 0.4f}});
        auto picture = Signs::Billboard(random.Below(Signs::Billboards));
        for (Level level : {Level::Near, Level::Middle, Level::Far}) {
            AddSign(scenery.Get(along, level, "Scene/Sign"),
                    {at(-4.6f, 0), at(-4.6f, 4.6f), at(4.6f, 4.6f), at(4.6f, 0)}, picture, 0.75f);
            AddBox(Props(along, level), place, {-4.75f, foot - 0.15f, -0.1f}, {4.75f, foot + 4.75f, 0.15f},
                   Rgb(0x2A2E36));
            for (float x : {-3.2f, 3.0f})
                AddBox(Props(along, level), place, {x, -0.5f, 0.15f}, {x + 0.25f, foot + 4, 0.4f}, Rgb(0x3B414B),
                       Standing);
        }
    }

    Scenery& scenery;
    const RoadPlan& plan;
    const RoadLine& line;
    const LandShape& land;
    Random random;
};

}  // namespace

void AddRoadside(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    Roadside(scenery, plan, line, land).Build();
}

}  // namespace Tools
