#include "game/car/CarShadow.h"

#include "engine/draw/Light.h"
#include "engine/scene/Scene.h"
#include "game/car/Car.h"
#include "game/car/CarShadowCaster.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(CarShadow)

namespace {
constexpr float OffsetRadius = 0.25f;  // metres that it lies off the car
constexpr float StrechRadius = 5;      // metres that its far corners reach further, with the sun at the horizon
constexpr std::array Corners = {Vector3(1.5f, 0.01f, 3), Vector3(-1.5f, 0.01f, 3), Vector3(1.5f, 0.01f, -3),
                                Vector3(-1.5f, 0.01f, -3)};
constexpr int Steps = 6;  // of the mesh on each side: two triangles alone would fold a leaning shadow

// At a share of the way across and along the car, from the first corner.
template <class T>
T Between(const std::array<T, 4>& corners, int across, int along) {
    float u = static_cast<float>(across) / Steps, v = static_cast<float>(along) / Steps;
    return Lerp(Lerp(corners[0], corners[1], u), Lerp(corners[2], corners[3], u), v);
}
}  // namespace

void CarShadow::AddTo(const Ptr<Car>& car) {
    if (auto* shadow = car->FindElement(CarElementType::shadow)) shadow->sceneObject->Add<CarShadow>().Init(car);
    if (auto* caster = car->FindElement(CarElementType::shadowCaster))
        caster->sceneObject->Add<CarShadowCaster>().Init(car);
}

void CarShadow::OnCreated() { Listen(EventManager::Instance(), SettingsChangedEvent::ID, &CarShadow::SetShadowActive); }

void CarShadow::SetShadowActive() {
    auto& settings = GlobalData::GameSettings;
    Object().SetActive(!settings || settings->CarShadowMode == CarShadowSettingsMode::Simple);
}

void CarShadow::Init(const Ptr<Car>& car) {
    defaultPos = Object().LocalPosition();
    mesh = New<Mesh>();
    constexpr std::array<Vector2, 4> Uvs = {Vector2(0.2f, 0.8f), Vector2(0.2f, 0.2f), Vector2(0.8f, 0.8f),
                                            Vector2(0.8f, 0.2f)};
    for (int along = 0; along <= Steps; ++along)
        for (int across = 0; across <= Steps; ++across) {
            mesh->vertices.push_back(Between(Corners, across, along));
            mesh->uv.push_back(Between(Uvs, across, along));
            if (along == Steps || across == Steps) continue;
            int a = along * (Steps + 1) + across, b = a + 1, c = a + Steps + 1, d = c + 1;
            for (int corner : {a, c, d, a, d, b}) mesh->triangles.push_back(corner);
        }
    mesh->normals.assign(mesh->vertices.size(), Up);
    mesh->colors.assign(mesh->vertices.size(), Mesh::Pack({0, 0, 0, car->carDefaultSettings.shadowTransparent}));
    mesh->Changed();
    car->FindElement(CarElementType::shadow)->ApplyMesh(mesh);
    Lean();
    SetShadowActive();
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
    std::array<Vector3, 4> corners = Corners;
    for (Vector3& corner : corners) {
        float away = Clamp01(Dot(rotation * Normalized(corner), light));
        corner += along * StrechRadius * away;
    }
    for (size_t i = 0; i < mesh->vertices.size(); ++i)
        mesh->vertices[i] = Between(corners, static_cast<int>(i) % (Steps + 1), static_cast<int>(i) / (Steps + 1));
    mesh->Changed();
}

}  // namespace Game
