#include <cmath>

#include "tools/roads/Random.h"
#include "tools/roads/Town.h"

namespace Tools {

using namespace Engine;

namespace {

// Where an elbow and a hand are: outwards, up and to the front.
struct Arm {
    Vector3 elbow, hand;
};
constexpr Arm Hanging = {{0.25f, 1.13f, -0.02f}, {0.23f, 0.84f, 0.06f}};
constexpr Arm OnHip = {{0.36f, 1.16f, -0.08f}, {0.16f, 0.99f, 0.06f}};
constexpr Arm Folded = {{0.25f, 1.13f, 0.06f}, {-0.06f, 1.21f, 0.17f}};
constexpr Arm Raised = {{0.34f, 1.56f, 0.05f}, {0.28f, 1.90f, 0.08f}};
constexpr Arm WithPhone = {{0.25f, 1.20f, 0.16f}, {0.08f, 1.50f, 0.30f}};
constexpr Arm Poses[][2] = {{Raised, Raised}, {Raised, OnHip},  {OnHip, WithPhone}, {Hanging, WithPhone},
                            {OnHip, OnHip},   {OnHip, Hanging}, {Folded, Folded},   {Hanging, Hanging}};

class Person {
public:
    explicit Person(uint32_t seed) : random(seed) {}

    void Build(Mesh& near, Mesh& middle, Placement place) {
        const float tall = isChild ? random.Range(0.62f, 0.75f) : random.Range(0.92f, 1.06f);
        place.right *= tall, place.up *= tall, place.forward *= tall;
        AddLegs(near, place);
        AddRings(near, place, {{0.86f, 0.2f, 0.14f}, {1.36f, 0.25f, 0.16f}, {1.48f, 0.08f, 0.06f}}, 4, shirt);
        auto& pose = Poses[random.Below(std::size(Poses))];
        for (int side : {-1, 1}) AddArm(near, place, pose[side > 0], side);
        AddHead(near, place);
        AddFromAfar(middle, place, pose);
    }

private:
    // The same colours and outline: the road changes to this one where a person is still as high as a thumb.
    void AddFromAfar(Mesh& mesh, const Placement& place, const Arm (&pose)[2]) {
        AddRings(mesh, place, {{0, 0.16f, 0.1f}, {0.9f, 0.18f, 0.12f}}, 3, trousers);
        AddRings(mesh, place, {{0.87f, 0.22f, 0.15f}, {1.49f, 0.27f, 0.12f}}, 3, shirt);
        AddBox(mesh, place, {-0.08f, 1.49f, -0.09f}, {0.08f, 1.79f, 0.09f}, hair, Standing & ~Faces::Front);
        AddBox(mesh, place, {-0.08f, 1.49f, 0}, {0.08f, 1.79f, 0.09f}, skin, Faces::Front);
        for (int side : {-1, 1})
            if (pose[side > 0].hand == Raised.hand)
                AddPipe(mesh, {place.Point(0.15f * side, 1.4f, 0), place.Point(0.32f * side, 1.88f, 0.06f)}, 0.06f,
                        0.05f, 3, skin);
    }

    void AddLegs(Mesh& mesh, const Placement& place) {
        const float apart = random.Range(0.08f, 0.15f), forth = random.Range(-0.09f, 0.09f);
        for (int side : {-1, 1})
            AddPipe(mesh, {place.Point(apart * side, 0, forth * side), place.Point(0.065f * side, 0.92f, 0)}, 0.055f,
                    0.085f, 3, hasSkirt ? skin : trousers);
        if (hasSkirt) AddRings(mesh, place, {{0.5f, 0.25f, 0.2f}, {0.9f, 0.19f, 0.13f}}, 4, trousers);
    }

    void AddArm(Mesh& mesh, const Placement& place, const Arm& arm, int side) {
        auto at = [&](Vector3 p) { return place.Point(p.x * side, p.y, p.z); };
        const Vector3 shoulder(0.15f, 1.38f, 0);
        AddPipe(mesh, {at(shoulder), at(arm.elbow)}, 0.065f, 0.06f, 3, shirt);
        AddPipe(mesh, {at(Lerp(arm.elbow, shoulder, 0.12f)), at(arm.hand)}, 0.05f, 0.04f, 3, skin);
        if (arm.hand == WithPhone.hand)
            AddBox(mesh, {at(arm.hand), place.right, place.up, place.forward}, {-0.04f, -0.02f, 0},
                   {0.04f, 0.14f, 0.02f}, Rgb(0x17181C), Faces::Front | Faces::Back);
    }

    void AddHead(Mesh& mesh, const Placement& place) {
        constexpr int Sides = 4, Behind = 1, Front = 3;
        const Ring rings[] = {hasLongHair ? Ring{1.34f, 0.13f, 0.1f, -0.05f} : Ring{1.42f, 0.07f, 0.07f, -0.01f},
                              {1.55f, 0.1f, 0.11f, 0.01f},
                              {1.73f, 0.12f, 0.135f},
                              {1.80f, 0.085f, 0.095f, -0.01f}};
        const Paint top = hasCap ? cap : hair;
        auto at = [&](int ring, int corner) { return RingCorner(place, rings[ring], corner % Sides, Sides); };
        for (int band = 0; band < 3; ++band)
            for (int side = 0; side < Sides; ++side) {
                const bool isHair = (side != Front && hasLongHair) || (side == Behind && band == 1);
                AddFace(mesh, {at(band, side), at(band, side + 1), at(band + 1, side + 1), at(band + 1, side)},
                        band == 2 ? top
                        : isHair  ? hair
                                  : skin);
            }
        AddFace(mesh, {at(3, 0), at(3, 1), at(3, 2), at(3, 3)}, top);
        const Paint dark = Rgb(0x17181C);
        auto look = [&](float left, float right, float high) {
            AddBox(mesh, place, {left, 1.66f - high, 0}, {right, 1.66f + high, 0.095f}, dark, Faces::Front);
        };
        if (hasGlasses)
            look(-0.055f, 0.055f, 0.018f);
        else
            look(-0.04f, -0.016f, 0.012f), look(0.016f, 0.04f, 0.012f);
        if (hasCap) AddBox(mesh, place, {-0.08f, 1.72f, 0.05f}, {0.08f, 1.74f, 0.2f}, cap, Faces::Top | Faces::Front);
    }

    template <size_t Count>
    Paint Pick(const uint32_t (&colors)[Count]) {
        return Rgb(colors[random.Below(Count)]);
    }

    Random random;
    const Paint shirt = Pick({0xB8402A, 0x2A7488, 0xD09A34, 0xD8D2C6, 0x4E7A4C, 0xA04A6C, 0x41588E, 0xD2744A});
    const Paint trousers = Pick({0x2B3A58, 0x23262C, 0x8A7A60, 0x4A5A70, 0xB9B2A2, 0x6E3A34});
    const Paint skin = Pick({0xBC9076, 0x9C7258, 0x74523F, 0xC9A086});
    const Paint hair = Pick({0x2A1E18, 0x4A2E1C, 0x7A5630, 0x1A1A1E, 0xA8A49C});
    const Paint cap = Pick({0xB02A1C, 0xE4DED0, 0x1E4A80, 0x23262C});
    const bool hasLongHair = random.Chance(0.4f), hasSkirt = hasLongHair && random.Chance(0.5f);
    const bool hasCap = random.Chance(0.25f), hasGlasses = random.Chance(0.3f), isChild = random.Chance(0.12f);
};

}  // namespace

// They watch the start and the finish, and stroll where there are houses or a beach.
void AddPeople(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    Random random(plan.seed * 5 + 2);
    auto stand = [&](float along, int side) {
        Placement place =
            line.At(along, random.Range(10.3f, 11.7f) * side).Turned(side * -90.f + random.Range(-50, 50));
        Person person(static_cast<uint32_t>(random.Range(0, 1e6f)));
        if (!scenery.plots.Take({"person", place, {0.4f, 0.2f}})) return;
        person.Build(scenery.Get(along, Level::Near, "Scene/Prop"), scenery.Get(along, Level::Middle, "Scene/Prop"),
                     place);
    };
    for (int side : {-1, 1}) {
        for (float from : {plan.start - 30, plan.finish - 45})
            for (float along = from; along < from + 70; along += random.Range(1.2f, 5)) stand(along, side);
        for (float along = line.First(); along < line.Last(); along += random.Range(14, 60))
            if (land.Kind(along, side) == LandKind::Town || land.Kind(along, side) == LandKind::Sea)
                for (int i = random.Below(3); i >= 0; --i) stand(along + i * 0.8f, side);
    }
}

}  // namespace Tools
