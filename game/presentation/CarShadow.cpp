#include "game/presentation/CarShadow.h"

#include "engine/draw/Light.h"
#include "engine/scene/Scene.h"
#include "game/car/Car.h"
#include "game/frame/Layers.h"

namespace Game {

FIELDS(CarShadow)

namespace {
constexpr float OffsetRadius = 0.25f;  // metres that it lies off the car
constexpr float StrechRadius = 5;      // metres that its far corners reach further, with the sun at the horizon
constexpr std::array Corners = {Vector3(1.5f, 0.01f, 3), Vector3(-1.5f, 0.01f, 3), Vector3(1.5f, 0.01f, -3),
                                Vector3(-1.5f, 0.01f, -3)};
}  // namespace

void CarShadow::Init(const Ptr<Car>& car) {
    defaultPos = Object().LocalPosition();
    mesh = New<Mesh>();
    mesh->vertices.assign(Corners.begin(), Corners.end());
    mesh->normals.assign(Corners.size(), Up);
    mesh->uv = {{0.2f, 0.8f}, {0.2f, 0.2f}, {0.8f, 0.8f}, {0.8f, 0.2f}};
    mesh->colors.assign(Corners.size(), Mesh::Pack({0, 0, 0, car->carDefaultSettings.shadowTransparent}));
    mesh->triangles = {0, 2, 3, 0, 3, 1};
    mesh->Changed();
    car->FindElement(CarElementType::shadow)->ApplyMesh(mesh);
    Lean();
}

void CarShadow::OnLateFrame() {
    if (mesh) Lean();
}

void CarShadow::Lean() {
    if (!sunTransform || !sunTransform->IsActive()) {
        for (SceneObject* sun : Scenes::FindTagged(Tags::REALTIMESUN))
            if (auto* light = sun->Find<Light>(); light && light->IsRunning()) sunTransform = sun;
        if (!sunTransform) return;
    }
    float parentYaw = Object().Parent() ? Object().Parent()->EulerAngles().y : 0;
    Quaternion yaw = AngleAxis(sunTransform->EulerAngles().y - parentYaw, Up);
    Object().SetLocalPosition(defaultPos + yaw * Vector3(0, 0, OffsetRadius));

    Vector3 light = sunTransform->ForwardAxis();
    Quaternion rotation = Object().Rotation();
    Vector3 along = Inverse(rotation) * Vector3(light.x, 0, light.z);
    for (size_t i = 0; i < Corners.size(); ++i) {
        float away = Clamp01(Dot(rotation * Normalized(Corners[i]), light));
        mesh->vertices[i] = Corners[i] + along * StrechRadius * away;
    }
    mesh->Changed();
}

}  // namespace Game
