#include "game/car/DynamicShadowsCreator.h"

#include <cmath>

#include "engine/draw/Environment.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Window.h"
#include "game/car/Car.h"
#include "game/car/CarShadowCaster.h"
#include "game/car/RaceRun.h"
#include "game/frame/Layers.h"

namespace Game {

FIELDS(DynamicShadowsCreator, shadowResolution, reach)

void DynamicShadowsCreator::OnLateFrame() {
    constexpr float Moonlight = 0.5f;
    const Environment* environment = Environment::Current();
    const bool isSunny = environment && environment->light && Length(environment->light->SunColor) > Moonlight;
    if (Window::IsOpen() && isSunny && !CarShadowCaster::Running().empty())
        Draw(Normalized(environment->light->SunDirection));
    else if (isShown)
        OnDisabled();
}

void DynamicShadowsCreator::OnDisabled() {
    Material::SetGlobal("_ShadowsViewProjMat", Matrix4(0));
    isShown = false;
}

Vector3 DynamicShadowsCreator::Middle() const {
    constexpr float Ahead = 8;
    auto* race = RaceRun::Current();
    Ptr<Car> player = race ? race->Player() : nullptr;
    if (!player || !player->sceneObject) return Object().Position();
    return player->sceneObject->Position() + player->sceneObject->ForwardAxis() * Ahead;
}

void DynamicShadowsCreator::Draw(Vector3 sun) {
    constexpr float Distance = 60, Far = 160, CarHeight = 2;
    // A low sun sees the ground as a narrow strip: the picture is as high as that strip.
    const float high = std::max(reach * sun.y, 1.f) + CarHeight;
    const Quaternion rotation = LookRotation(-sun);
    const Vector3 right = rotation * Right, up = rotation * Up;
    // In whole pixels, or the shadows' edges would crawl.
    auto snapped = [this](float place, float half) {
        float pixel = 2 * half / static_cast<float>(shadowResolution);
        return std::round(place / pixel) * pixel - place;
    };
    const Vector3 middle = Middle();
    CameraView view;
    view.LookFrom(
        middle + right * snapped(Dot(middle, right), reach) + up * snapped(Dot(middle, up), high) + sun * Distance,
        rotation);
    view.Orthographic(high, reach / high, 0.1f, Far);
    view.mask = 1u << Layers::SHADOW_CASTER;
    view.sky = false;

    if (!shadowTexture) shadowTexture = New<RenderTexture>(shadowResolution, shadowResolution);
    shadowTexture->Clear({0, 0, 0});
    for (auto* caster : CarShadowCaster::Running()) caster->Form().SetEnabled(true);
    {
        Target target(*shadowTexture);
        SceneRenderer::Draw(view);
    }
    for (auto* caster : CarShadowCaster::Running()) caster->Form().SetEnabled(false);
    Material::SetGlobal("_ShadowsTex", Ptr<Texture>(shadowTexture));
    Material::SetGlobal("_ShadowsViewProjMat", view.projection * view.view);
    isShown = true;
}

}  // namespace Game
