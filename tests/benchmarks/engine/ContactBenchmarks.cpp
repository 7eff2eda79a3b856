#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/files/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/physics/LayerTable.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Loop.h"

using namespace Engine;

namespace {

SceneObject& Box(const char* layer, Vector3 at, Vector3 size, SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::Make(layer, parent);
    object.layer = LayerTable::Number(layer);
    object.SetPosition(at);
    auto& box = object.Add<BoxCollider>();
    box.size = size;
    box.isTrigger = true;
    return object;
}

// A wall along a winding road, as fine as the barriers of the game.
void Wall(float side) {
    auto mesh = New<Mesh>();
    for (int i = 0; i <= 2000; ++i)
        for (float y : {-1.f, 3.f})
            mesh->vertices.push_back(
                {side + 20 * std::sin(static_cast<float>(i) * 0.01f), y, static_cast<float>(i) * 2});
    for (uint32_t i = 0; i < 4000; i += 2)
        for (uint32_t corner : {i, i + 1, i + 2, i + 2, i + 1, i + 3}) mesh->triangles.push_back(corner);
    mesh->Changed();
    SceneObject& wall = SceneObject::Make("Wall");
    wall.layer = LayerTable::Number("TrackBorder");
    wall.Add<MeshCollider>().mesh = mesh;
}

// Reach: under 500 us. A fixed step and its rays in a race: five cars of five colliders, 400 triggers, two barriers of
// 4 km.
void RaceContacts(benchmark::State& state) {
    Resources::SetRoots({SOURCE_FOLDER "/content"});
    Loop::Reset();
    Wall(-8), Wall(8);
    for (int i = 0; i < 400; ++i) Box("Triggers", {0, 0, static_cast<float>(i) * 10}, {35, 25, 5});
    std::vector<SceneObject*> cars;
    for (int i = 0; i < 5; ++i) {
        SceneObject& car = SceneObject::Make("Car");
        car.SetPosition({i * 3 - 6, 0, 0});
        car.Add<RigidBody>();
        Box("Cars", car.Position(), {2, 1.4f, 4.4f}, &car);
        for (float side : {-1.f, 1.f}) {
            Box("CarColliders", car.Position() + Vector3(side, 0, 0), {0.2f, 1, 4}, &car);
            Box("CarColliders", car.Position() + Vector3(0, 0, side * 2), {2, 1, 0.2f}, &car);
        }
        cars.push_back(&car);
    }
    uint32_t border = LayerTable::Mask("TrackBorder");
    for (auto _ : state) {
        for (SceneObject* car : cars) {
            car->SetPosition({car->Position().x, 0, std::fmod(car->Position().z + 1, 3900.f)});
            for (Vector3 way : {Right, -Right})
                benchmark::DoNotOptimize(Physics::Cast(car->Position(), way, 25, border));
        }
        Loop::Advance(0.02f);
    }
    Loop::Reset();
}
BENCHMARK(RaceContacts)->Unit(benchmark::kMicrosecond);

}  // namespace
