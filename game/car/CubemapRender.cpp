#include "game/car/CubemapRender.h"

#include <utility>

#include "engine/draw/Environment.h"
#include "engine/draw/Window.h"
#include "game/car/Car.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(CubemapRender, resolution, farClipPlane)

void CubemapRender::OnEnabled() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &CubemapRender::ApplySettings);
    ApplySettings();
}

void CubemapRender::OnDisabled() {
    cubemap = nullptr;
    Environment::SetDrawnReflection(nullptr);
}

void CubemapRender::ApplySettings() {
    auto& settings = GlobalData::GameSettings;
    const bool isDynamic = settings && settings->ReflectionsMode == RealtimeReflectionMode::Dynamic;
    if (isDynamic == static_cast<bool>(cubemap)) return;
    cubemap = isDynamic ? New<RenderCube>(resolution) : nullptr;
    isFilled = false;
    if (!cubemap) Environment::SetDrawnReflection(nullptr);
}

void CubemapRender::OnLateFrame() {
    constexpr float Middle = 0.8f, Near = 0.3f;  // metres: of a car's height; around it
    auto* race = RaceRun::Current();
    Ptr<Car> player = race ? race->Player() : nullptr;
    if (!cubemap || !Window::IsOpen() || !player || !player->sceneObject) return;
    CameraView view;
    view.mask = 1u << Layers::TRACK;
    view.without = player->sceneObject.Get();
    updateNum = (updateNum + 1) % 6;
    // The first time all at once, or cars would be black for a moment.
    cubemap->Draw(player->sceneObject->Position() + Up * Middle, view, Near, farClipPlane,
                  isFilled ? 1u << updateNum : RenderCube::AllFaces);
    if (std::exchange(isFilled, true)) return;
    Environment::SetDrawnReflection(cubemap);
    Console::Log("Reflections are drawn from the road now");
}

}  // namespace Game
