#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/physics/Collider.h"
#include "engine/physics/LayerTable.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"

using namespace Engine;

namespace {

constexpr float RoadLength = 2000;

SceneObject& Box(const char* layer, Vector3 at, Vector3 size, SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::Make("box", parent);
    object.layer = LayerTable::Number(layer);
    object.SetPosition(at);
    auto& box = object.Add<BoxCollider>();
    box.size = size;
    box.isTrigger = true;
    return object;
}

// A wall of two triangles a metre, like those of the roads.
void Wall(float x) {
    auto mesh = New<Mesh>();
    for (uint32_t i = 0; i <= RoadLength; ++i) {
        float z = static_cast<float>(i), bend = 3 * std::sin(z / 100);
        mesh->vertices.insert(mesh->vertices.end(), {{x + bend, 0, z}, {x + bend, 3, z}});
        if (i)
            mesh->triangles.insert(mesh->triangles.end(), {2 * i - 2, 2 * i - 1, 2 * i, 2 * i, 2 * i - 1, 2 * i + 1});
    }
    mesh->Changed();
    SceneObject& object = SceneObject::Make("wall");
    object.layer = LayerTable::Number("TrackBorder");
    object.Add<MeshCollider>().mesh = mesh;
}

// One fixed step of a race: five cars side by side between two walls, 200 road triggers, 100 obstacles, ten rays.
// Reach: under 0.3 ms.
void RaceContacts(benchmark::State& state) {
    Loop::Reset();
    Wall(-8), Wall(8);
    for (int i = 0; i < 200; ++i) Box("Triggers", {0, 1, static_cast<float>(i) * 10}, {20, 4, 3});
    for (int i = 0; i < 100; ++i) Box("Obstacles", {i % 2 ? -6 : 6, 1, static_cast<float>(i) * 20}, {1, 1, 1});
    std::vector<SceneObject*> cars;
    for (int i = 0; i < 5; ++i) {
        SceneObject& car = SceneObject::Make("car");
        car.SetPosition({static_cast<float>(i) * 2.1f - 4.2f, 1, 0});
        car.Add<RigidBody>();
        Box("Cars", car.Position(), {2, 1, 4}, &car);
        for (Vector3 side : {Vector3(0, 0, 2), Vector3(0, 0, -2), Vector3(1, 0, 0), Vector3(-1, 0, 0)})
            Box("CarColliders", car.Position() + side, Vector3(2, 1, 4) - glm::abs(side) * 1.9f, &car);
        cars.push_back(&car);
    }
    uint32_t border = LayerTable::Mask("TrackBorder");
    for (auto _ : state) {
        for (SceneObject* car : cars) {
            Vector3 at = car->Position();
            car->SetPosition({at.x, at.y, std::fmod(at.z + 1, RoadLength)});
            benchmark::DoNotOptimize(Physics::Cast(at, Right, 25, border));
            benchmark::DoNotOptimize(Physics::Cast(at, -Right, 25, border));
        }
        Loop::Advance(0.02f);
    }
    Loop::Reset();
}
BENCHMARK(RaceContacts)->Unit(benchmark::kMicrosecond);

}  // namespace
