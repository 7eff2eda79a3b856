#include <cmath>

#include "tools/roads/Random.h"
#include "tools/roads/Town.h"

namespace Tools {

using namespace Engine;

namespace {

void Person(Mesh& mesh, const Placement& place, Random random, bool fine) {
    static constexpr uint32_t clothes[] = {0xC8472B, 0x2F6F86, 0xE0A93A, 0x3E4C74,
                                           0xD9D4CA, 0x4E6B50, 0x7A3F5C, 0x2A2E36};
    static constexpr uint32_t skins[] = {0xD9A47E, 0xB57C56, 0x7A4E36, 0xE6BC98},
                              hairs[] = {0x2A1E18, 0x5A3A22, 0x8A6A40, 0x1A1A1E};
    float tall = random.Range(0.92f, 1.08f);
    Paint top = Rgb(clothes[random.Below(8)]), legs = Rgb(clothes[random.Below(8)]), skin = Rgb(skins[random.Below(4)]),
          hair = Rgb(hairs[random.Below(4)]);
    auto at = [&](float x, float y, float z) { return place.Point(x * tall, y * tall, z * tall); };
    if (!fine) {
        AddPipe(mesh, {at(0, 0, 0), at(0, 0.85f, 0), at(0, 1.45f, 0)}, 0.15f, 0.2f, 3, top);
        AddBox(mesh, place, {-0.1f, 1.5f * tall, -0.1f}, {0.1f, 1.74f * tall, 0.1f}, skin, Standing);
        return;
    }
    for (float x : {-0.1f, 0.1f})
        AddPipe(mesh, {at(x, 0, 0.06f * random.Range(-1, 1)), at(x * 0.9f, 0.86f, 0)}, 0.08f, 0.11f, 3,
                Shaded(legs, 0.7f));
    AddPipe(mesh, {at(0, 0.82f, 0), at(0, 1.15f, 0), at(0, 1.48f, 0)}, 0.16f, 0.21f, 5, top);
    bool cheers = random.Chance(0.3f);
    for (int side : {-1, 1}) {
        float lift = cheers && random.Chance(0.7f) ? 1.95f : random.Range(0.85f, 1.1f);
        AddPipe(mesh, {at(0.22f * side, 1.42f, 0), at(0.34f * side, lift, -0.12f)}, 0.06f, 0.045f, 3,
                lift > 1.5f ? skin : top);
    }
    AddPipe(mesh, {at(0, 1.46f, 0), at(0, 1.68f, 0)}, 0.07f, 0.125f, 5, skin);
    AddPipe(mesh, {at(0, 1.66f, 0.015f), at(0, 1.78f, 0.02f)}, 0.13f, 0.07f, 5, hair);
}

}  // namespace

// They watch the start and the finish, and stroll where there are houses or a beach.
void AddPeople(Scenery& scenery, const RoadPlan& plan, const RoadLine& line, const LandShape& land) {
    Random random(plan.seed * 5 + 2);
    auto stand = [&](float along, int side) {
        Placement place =
            line.At(along, random.Range(10.3f, 11.7f) * side).Turned(side * -90.f + random.Range(-50, 50) + 180);
        Random own(static_cast<uint32_t>(random.Range(0, 1e6f)));
        Person(scenery.Get(along, Level::Near, "Scene/Prop"), place, own, true);
        Person(scenery.Get(along, Level::Middle, "Scene/Prop"), place, own, false);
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
