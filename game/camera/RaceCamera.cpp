#include "game/camera/RaceCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "engine/sound/AudioSource.h"
#include "game/camera/FinishCameraModules.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/HandCameraModules.h"
#include "game/camera/StartCameraModules.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/frame/Layers.h"
#include "game/frame/MathUtils.h"
#include "game/presentation/AudioController.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(RaceCamera, asset, layerCullDistances)

List<float> RaceCamera::FarthestSeen() {
    List<float> distances(LayerTable::Count, 0);
    distances[Layers::CARS] = distances[Layers::VFX] = 300;
    distances[Layers::TRACK] = 2000;
    distances[Layers::OBSTACLES] = 600;
    distances[Layers::TRACK_OBJECTS] = 400;
    distances[Layers::TRAJECTORIES] = 150;
    return distances;
}

void RaceCamera::OnCreated() {
    Singleton::OnCreated();
    assetDirty = ReadJsonFile<RaceCameraConfigAsset>(asset);
    modules = {New<RaceCameraModuleStartMoving>(*this),
               New<RaceCameraModuleShakingHands>(*this),
               New<RaceCameraModuleMinigameVibro>(*this),
               New<RaceCameraModuleDragReady>(*this),
               New<RaceCameraModuleSteady>(*this),
               New<RaceCameraModuleBeforeStartLights>(*this),
               New<RaceCameraModuleDuringStartLights>(*this),
               New<RaceCameraModuleStartBrakeRace>(*this),
               New<RaceCameraModuleFinish1>(*this),
               New<RaceCameraModuleFinish2>(*this),
               New<RaceCameraModuleFinishBrake>(*this),
               New<RaceCameraModuleTutorial>(*this),
               New<RaceCameraModuleReachTarget>(*this),
               New<RaceCameraModuleDragStart>(*this)};
    position = Object().Position();
    rotation = Object().Rotation();
    Object().Get<Camera>().layerDistances = layerCullDistances;
}

void RaceCamera::OnEnabled() {
    if (AudioController::IsInstantiated()) AudioController::Instance()->AudioListenerSetActive(false);
}
void RaceCamera::OnDisabled() {
    ShowStreaks(-1);
    if (AudioController::IsInstantiated()) AudioController::Instance()->AudioListenerSetActive(true);
}

// ---------------------------------------------------------------------------------------------------------- settings

std::string RaceCamera::CarSize() const {
    return ConfigurationsExtensions::GetStockConfiguration(*target->car->carData)->size;
}

// For any size when that name has none for this one.
Ptr<RaceCameraRaceSettings> RaceCamera::FindSettings(const std::string& name, const std::string& carSize) const {
    const auto& settings = assetDirty.raceSettings;
    auto found = First(settings, [&](auto& entry) { return entry.name == name && entry.carSize == carSize; });
    return found ? found : First(settings, [&](auto& entry) { return entry.name == name; });
}

void RaceCamera::Initialize(RaceType type) {
    StopAllTasks();
    IsFollowing = false;
    raceType = type;
    raceSettings = type == RaceType::Brake
                       ? New<RaceCameraRaceSettings>(assetDirty.raceSettingsBrake)
                       : FindSettings(type == RaceType::Drift ? "race_drift" : "race_regular", CarSize());
    for (auto* source : target->Object().FindAll<AudioSource>(true)) {  // at full volume from where it follows
        source->minDistance = raceSettings->minDistance;
        source->maxDistance = raceSettings->maxDistance;
    }
    for (auto& module : modules)
        if (Cast<RaceCameraModuleDuringRace>(module)) return;  // a restart keeps it
    if (type == RaceType::Drag)
        modules.push_back(New<RaceCameraModuleDuringDragRace>(*this));
    else if (type == RaceType::Drift)
        modules.push_back(New<RaceCameraModuleDuringDriftRace>(*this));
    else if (type == RaceType::Brake)
        modules.push_back(New<RaceCameraModuleDuringBrakeRace>(*this));
    else
        modules.push_back(New<RaceCameraModuleDuringRegularRace>(*this));
}

void RaceCamera::Reset() {
    StopAllTasks();
    StopCurrentModule();
    Initialize(raceType);
}

void RaceCamera::SwitchRaceSettingsInRace() {
    raceSettings = FindSettings(raceSettings->name == "race_on_hood" ? "race_regular" : "race_on_hood", CarSize());
    GetModule<RaceCameraModuleDuringRace>()->Modify();
}

// -------------------------------------------------------------------------------------------------------------- pose

void RaceCamera::Take(const RaceCameraModule& module) {
    const RaceCameraModule::Pose shown = module.Shown();
    SetParameters(shown.position, shown.rotation, shown.fov);
}

void RaceCamera::StopCurrentModule() {
    if (!currentModule) return;
    auto module = std::exchange(currentModule, nullptr);
    module->Stop();
    Take(*module);
    ApplyParameters();
}

void RaceCamera::SetParameters(Vector3 newPosition, Quaternion newRotation, float newFov) {
    position = newPosition;
    rotation = newRotation;
    fov = newFov;
}
void RaceCamera::ApplyParameters() {
    constexpr float Near = 0.3f;  // metres
    auto& camera = Object().Get<Camera>();
    Object().SetPosition(position);
    Object().SetRotation(rotation);
    camera.fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(fov);
    // Or a squarer screen would cut off the bonnet right below the camera.
    camera.near = Near / std::max(1.f, std::tan(camera.fieldOfView * DegreesToRadians / 2));
}

// On a long phone the gauges take a larger share of the height: the followed car moves up, out of their way.
void RaceCamera::KeepClearOfGauges() {
    constexpr float Speed = 6;                                 // degrees a second
    const float whole = raceType == RaceType::Drag ? 10 : 26;  // there are gauges above the car, too
    if (!IsFollowing || raceSettings->name == "race_on_hood") {
        lowered = 0;  // another shot
        return;
    }
    const float lost = Clamp01(1 - MathUtils::AdjustCameraFovToScreenRatio(1));  // share of a plain screen's height
    lowered = MoveTowards(lowered, whole * lost, Speed * Time::Delta());
    Object().SetRotation(rotation * Euler(lowered, 0, 0));
}

// At speed the road's grain runs into streaks. It fades out in between, so that nobody sees it stretch.
void RaceCamera::BlurRoad() {
    constexpr float Slowest = 12, Fastest = 40, Fade = 0.25f;  // m/s: first and full streaks; seconds for each way
    if (!IsFollowing || !target) return ShowStreaks(-1);       // another shot
    const float speed = target->Speed();
    ShowStreaks(MoveTowards(streaks, speed > Slowest ? Clamp01(speed / Fastest) : -1, Time::Delta() / Fade));
}
void RaceCamera::ShowStreaks(float amount) {
    streaks = amount;
    Material::SetGlobal("_Grain",
                        amount > 0 ? Vector4(0.90f, 0.022f, 1.8f * amount, 0) : Vector4(0.43f, 0.31f, -amount, 0));
}

void RaceCamera::OnLateFrame() {
    if (currentModule) {
        currentModule->LateTick();
        Take(*currentModule);
    }
    ApplyParameters();
    KeepClearOfGauges();
    BlurRoad();
}

}  // namespace Game
