#include <cmath>
#include <map>
#include <stdexcept>

#include "tools/roads/Random.h"
#include "tools/roads/Town.h"

namespace Tools {

using namespace Engine;

namespace {

void Wheel(Scenery& scenery, float along, const Placement& place) {
    constexpr float Radius = 21;
    constexpr int Cabins = 16;
    Paint white = Rgb(0xDAD6CE, 0, 0.35f);
    static constexpr uint32_t colors[] = {0xD8452C, 0xF0B030, 0x2E9AA6, 0xE8E2D6};
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    Placement hub = place.Moved(0, Radius + 4, 0);
    for (int side : {-1, 1})
        for (int way : {-1, 1})
            AddPipe(mesh, {hub.Point(way * 9.f, -Radius - 4, side * 3.2f), hub.Point(0, 0, side * 1.4f)}, 0.42f, 0.3f,
                    4, white);
    std::vector<Vector3> rim[2];
    for (int i = 0; i <= 2 * Cabins; ++i) {
        float turn = Pi * i / Cabins;
        for (int side : {0, 1})
            rim[side].push_back(hub.Point(std::cos(turn) * Radius, std::sin(turn) * Radius, side * 2.4f - 1.2f));
        if (i % 2 || i == 2 * Cabins) continue;
        AddRod(mesh, {hub.origin, rim[0].back()}, 0.09f, 0.09f, 3, white);
        Placement cabin{hub.Point(std::cos(turn) * Radius, std::sin(turn) * Radius - 1.7f, 0), hub.right, Up,
                        hub.forward};
        AddBox(mesh, cabin, {-0.9f, -0.9f, -1}, {0.9f, 0.9f, 1}, {Rgb(colors[i / 2 % 4]).color, 0, 0.5f});
    }
    for (auto& ring : rim) AddRod(mesh, ring, 0.16f, 0.16f, 3, {Rgb(0xF2E6D0).color, 0, 0.9f});
}

void Lighthouse(Scenery& scenery, float along, const Placement& place) {
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    Mesh& rocks = scenery.Get(along, Level::Always, "Scene/Ground");
    for (int i = 0; i < 7; ++i)
        AddPipe(rocks,
                {place.Point(5.f * std::cos(i * 2.4f), -6, 5.f * std::sin(i * 2.4f)),
                 place.Point(3.5f * std::cos(i * 2.4f), 2.6f, 3.5f * std::sin(i * 2.4f))},
                6, 2.6f, 6, Rgb(0x77706A));
    for (int i = 0; i < 5; ++i) {
        float low = 2 + 4.2f * i;
        AddPipe(mesh, {place.Point(0, low, 0), place.Point(0, low + 4.2f, 0)}, 2.4f - 0.2f * i, 2.2f - 0.2f * i, 10,
                i % 2 ? Rgb(0xB43A28) : Rgb(0xE4DFD4));
    }
    AddPipe(mesh, {place.Point(0, 23, 0), place.Point(0, 23.4f, 0)}, 2.1f, 2.1f, 10, Rgb(0x2A2E36));
    AddPipe(mesh, {place.Point(0, 23.2f, 0), place.Point(0, 25.6f, 0)}, 1.1f, 1.1f, 8, Rgb(0xFFE7B0, 0.2f, 1));
    AddPipe(mesh, {place.Point(0, 25.6f, 0), place.Point(0, 27, 0)}, 1.5f, 0.05f, 8, Rgb(0xB43A28));
}

void Boat(Scenery& scenery, float along, const Placement& place) {
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    auto at = [&](float x, float y, float z) { return place.Point(x, y, z); };
    Paint hull = Rgb(0xE6E2DA), sail = Rgb(0xF4EFE4);
    std::vector<Vector3> deck = {at(-1.1f, 0.8f, -3), at(-1.2f, 0.8f, 1), at(0, 1, 4.6f), at(1.2f, 0.8f, 1),
                                 at(1.1f, 0.8f, -3)};
    AddFace(mesh, deck, Rgb(0xA9855C));
    for (size_t i = 0; i < deck.size(); ++i) {
        Vector3 a = deck[i], b = deck[(i + 1) % deck.size()], in = place.origin - Up * 0.6f;
        AddFace(mesh, {Lerp(b, in, 0.25f) - Up * 0.5f, b, a, Lerp(a, in, 0.25f) - Up * 0.5f}, hull);
    }
    AddRod(mesh, {at(0, 0.8f, 0.6f), at(0, 12, 0.6f)}, 0.09f, 0.05f, 3, Rgb(0x8A8E94));
    for (bool back : {false, true}) {  // two sails, seen from both sides
        std::vector<Vector3> mainSail = {at(0, 1.8f, 0.4f), at(0.35f, 1.8f, -3.6f), at(0, 11.6f, 0.4f)},
                             jib = {at(0, 1.4f, 4.3f), at(0.3f, 1.6f, 1), at(0, 9.6f, 0.8f)};
        if (back) std::swap(mainSail[0], mainSail[1]), std::swap(jib[0], jib[1]);
        AddFace(mesh, mainSail, sail), AddFace(mesh, jib, Shaded(sail, 0.92f));
    }
}

void Turbine(Scenery& scenery, float along, const Placement& place) {
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    constexpr float Hub = 46;
    Paint white = Rgb(0xD9DCDD);
    AddPipe(mesh, {place.Point(0, -4, 0), place.Point(0, Hub, 0)}, 1.5f, 0.8f, 7, white);
    AddBox(mesh, place.Moved(0, Hub, 0), {-0.9f, -0.8f, -1.4f}, {0.9f, 1, 4}, white);
    for (int i = 0; i < 3; ++i) {
        float turn = 2 * Pi * i / 3 + place.origin.x;
        Vector3 way = place.right * std::cos(turn) + Up * std::sin(turn), hub = place.Point(0, Hub, -1.6f);
        AddRod(mesh, {hub, hub + way * 5.f, hub + way * 23.f}, 0.75f, 0.12f, 4, white);
    }
    AddBox(mesh, place.Moved(0, Hub + 1, 2), {-0.2f, 0, -0.2f}, {0.2f, 0.5f, 0.2f}, Rgb(0xFF2A1A, 0, 1));
}

void Cabin(Scenery& scenery, float along, const Placement& place) {
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    Paint wood = Rgb(0x7A5334), roof = Rgb(0x4A4F52), window = Rgb(0xFFD08A, 0, 0.9f);
    AddBox(mesh, place, {-3.6f, -2, -2.8f}, {3.6f, 2.7f, 2.8f}, wood, Standing);
    auto at = [&](float x, float y, float z) { return place.Point(x, y, z); };
    // From the road below, the eaves are seen from underneath.
    AddProfile(mesh, place, {{-3.4f, 2.22f}, {0, 4.82f}, {0, 5.02f}, {-3.4f, 2.42f}}, 4.2f, roof);
    AddProfile(mesh, place, {{0, 4.82f}, {3.4f, 2.22f}, {3.4f, 2.42f}, {0, 5.02f}}, 4.2f, roof);
    AddFace(mesh, {at(-3.6f, 2.6f, 2.8f), at(-3.6f, 4.8f, 0), at(-3.6f, 2.6f, -2.8f)}, wood);
    AddFace(mesh, {at(3.6f, 2.6f, -2.8f), at(3.6f, 4.8f, 0), at(3.6f, 2.6f, 2.8f)}, wood);
    AddBox(mesh, place, {1.6f, 3, 0.6f}, {2.5f, 6, 1.5f}, Rgb(0x7C756C), Standing);
    for (float x : {-2.6f, 0.9f}) AddBox(mesh, place, {x, 0.9f, -2.86f}, {x + 1.5f, 2, -2.8f}, window, Faces::Back);
    for (float z : {-1.8f, 0.6f})
        for (float x : {-3.66f, 3.6f})
            AddBox(mesh, place, {x, 0.9f, z}, {x + 0.06f, 2, z + 1.2f}, window, Faces::Left | Faces::RightSide);
    AddBox(mesh, place, {-0.7f, 0, -2.88f}, {0.4f, 2.1f, -2.8f}, Rgb(0x3E2A1C), Faces::Back);
}

void Stand(Scenery& scenery, float along, const Placement& place) {
    for (Level level : {Level::Near, Level::Middle, Level::Far}) {
        Mesh& mesh = scenery.Get(along, level, "Scene/Prop");
        for (float z : {-3.f, 3.f})
            AddBox(mesh, place, {-0.1f, 0, z - 0.1f}, {0.1f, 3.4f, z + 0.1f}, Rgb(0x2F343C), Standing);
        AddBox(mesh, place, {-1.6f, 3.3f, -3.6f}, {1.6f, 3.45f, 3.6f}, Rgb(0xD8452C));
    }
}

// Leads from the promenade out to sea, as high as that lies, and ends in a deck around the place.
void Pier(Scenery& scenery, float along, const Placement& shore, float reach, float water) {
    constexpr float Deck = 11, Path = 3;  // half of their widths
    constexpr float Thick = 0.7f, Apart = 10;
    const Paint wood = Rgb(0x9A8468), pile = Rgb(0x5A4E42);
    Mesh& mesh = scenery.Get(along, Level::Always, "Scene/Prop");
    const float start = reach - Deck, deep = water - 2 - shore.origin.y;
    AddBox(mesh, shore, {-Path, -Thick, 0}, {Path, 0, start}, wood);
    AddBox(mesh, shore, {-Deck, -Thick, start}, {Deck, 0, reach + Deck}, wood);
    for (float z = reach + Apart; z > 0; z -= Apart)
        for (float x : {-1.f, 1.f}) {
            const float wide = x * (z > start ? Deck - 1 : Path - 0.5f);
            AddPipe(mesh, {shore.Point(wide, deep, z), shore.Point(wide, -Thick, z)}, 0.4f, 0.4f, 5, pile);
        }
    scenery.plots.Add({"pier", shore.Moved(0, 0, start / 2), {Path, start / 2}});
}

}  // namespace

void AddLandmarks(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    struct Maker {
        void (*build)(Scenery&, float, const Placement&);
        Vector2 half;  // of the ground that it needs
    };
    static const std::map<std::string, Maker> makers = {
        {"wheel", {Wheel, {9.5f, 3.7f}}},     {"lighthouse", {Lighthouse, {9, 9}}}, {"boat", {Boat, {1.2f, 4.6f}}},
        {"turbine", {Turbine, {1.5f, 1.5f}}}, {"cabin", {Cabin, {4.2f, 3.4f}}},     {"stand", {Stand, {1.6f, 3.6f}}}};
    for (auto& mark : plan.landmarks) {
        auto maker = makers.find(mark.what);
        if (maker == makers.end()) throw std::runtime_error("unknown landmark '" + mark.what + "'");
        Placement place = line.At(mark.at, mark.sideways).Turned(mark.turn);
        const float ground = land.Drawn(mark.at, mark.sideways).y;
        place.origin.y = std::max(ground, land.Water());
        if (mark.what == "wheel" && ground < land.Water()) {
            constexpr float Edge = LandShape::Kerb + 0.25f;
            const float side = mark.sideways > 0 ? 1 : -1;
            const Placement shore = line.At(mark.at, Edge * side).Turned(90 * side);
            Pier(scenery, mark.at, shore, std::abs(mark.sideways) - Edge, land.Water());
            place.origin.y = shore.origin.y;
        }
        maker->second.build(scenery, mark.at, place);
        scenery.plots.Add({mark.what, place, maker->second.half});
    }
}

}  // namespace Tools
