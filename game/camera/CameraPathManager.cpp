#include "game/camera/CameraPathManager.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "game/camera/OrbitCamera.h"
#include "game/car/MapMenuCarPlaceController.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/MathUtils.h"

namespace Game {

ENUM_VALUES(CameraPathPhase, Play, Pause, Resume, Stop)
FIELDS(CameraPathSample, cameraPathId, targetPathId, cameraTimeCurve, targetTimeCurve, fovCurve, zAngleCurve)
FIELDS(CameraPathDataAsset, samples, paths)
FIELDS(CameraPathManager, data, currentCamera, isLoop)
FIELDS(MainMenuCameraPathManager)
FIELDS(BenchmarkCameraPathManager)

float CameraPathSample::Duration() const {
    return std::max(
        {cameraTimeCurve.Duration(), targetTimeCurve.Duration(), fovCurve.Duration(), zAngleCurve.Duration()});
}

void CameraPathManager::Init() {
    current = -1;
    CurrentTime = 0;
    flight = data.empty() ? CameraPathDataAsset() : ReadJsonFile<CameraPathDataAsset>(data);
    for (PathData& path : flight.paths) path.CalculateDistance();
}

const CameraPathSample* CameraPathManager::CurrentSample() const {
    return current < 0 ? nullptr : &flight.samples[current];
}

float CameraPathManager::Duration() const {
    float seconds = 0;
    for (auto& sample : flight.samples) seconds += sample.Duration();
    return seconds;
}

const PathData* CameraPathManager::PathOf(const std::string& name) const {
    auto found = std::ranges::find(flight.paths, name, &PathData::name);
    return found == flight.paths.end() ? nullptr : &*found;
}

bool CameraPathManager::Take(int sample) {
    CurrentTime = 0;
    for (current = sample; current < flight.samples.Count(); ++current) {
        cameraPath = PathOf(flight.samples[current].cameraPathId);
        targetPath = PathOf(flight.samples[current].targetPathId);
        if (cameraPath && targetPath) return true;
        Console::Warning("A shot of " + data + " has no path");
    }
    current = -1;
    return false;
}

void CameraPathManager::PlayPath() {
    IsPaused = false;
    IsPlaying = true;
    Take(0);
}
void CameraPathManager::StopPath() {
    IsPaused = IsPlaying = false;
    CurrentTime = 0;
    current = -1;
}
void CameraPathManager::PausePath() {
    IsPaused = true;
    IsPlaying = isHeld = false;
}
void CameraPathManager::ResumePath() {
    IsPaused = false;
    IsPlaying = true;
    if (current < 0) Take(0);
}

void CameraPathManager::SetTimeAndPause(float time) {
    float rest = Clamp(time, 0.f, Duration());
    for (int i = 0; i < flight.samples.Count(); ++i) {
        float length = flight.samples[i].Duration();
        if (rest < length || i + 1 == flight.samples.Count()) {  // the whole time shows the end of the last one
            if (!Take(i)) break;
            CurrentTime = std::min(rest, length);
            CalculateTransform();
            break;
        }
        rest -= length;
    }
    PausePath();
    isHeld = true;
}

void CameraPathManager::OnLateFrame() {
    if (IsPlaying && !IsPaused)
        UpdateCameraTransform();
    else if (isHeld && current >= 0)
        CalculateTransform();
}

void CameraPathManager::UpdateCameraTransform() {
    if (current < 0) return;
    CurrentTime += Time::Delta();
    if (CurrentTime > flight.samples[current].Duration() && !Take(current + 1) && !(isLoop && Take(0)))
        return StopPath();
    CalculateTransform();
}

void CameraPathManager::CalculateTransform() {
    Camera* camera = currentCamera ? currentCamera.Get() : Camera::Main();
    if (!camera) return;
    const CameraPathSample& shot = flight.samples[current];
    auto inWorld = [this](const PathData& path, float t) {
        return Object().Rotation() * path.GetPointAtTime(t) + Object().Position();
    };
    Vector3 place = inWorld(*cameraPath, shot.cameraTimeCurve.Evaluate(CurrentTime));
    Vector3 target = inWorld(*targetPath, shot.targetTimeCurve.Evaluate(CurrentTime));
    camera->fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(shot.fovCurve.Evaluate(CurrentTime));
    camera->Object().SetPosition(place);
    camera->Object().SetRotation(LookRotation(target - place) * Euler(0, 0, shot.zAngleCurve.Evaluate(CurrentTime)));
    if (auto* stage = camera->Object().Find<OrbitCamera>()) stage->Widen();  // a long car, or a low screen
}

// ------------------------------------------------------------------------------------------------------------- the hub

void MainMenuCameraPathManager::OnEnabled() {
    Listen(EventManager::Instance(), MainMenuCameraPathEvent::ID, &MainMenuCameraPathManager::OnPhase);
}
void MainMenuCameraPathManager::OnDisabled() { PausePath(); }

void MainMenuCameraPathManager::OnPhase(const MainMenuCameraPathEvent& event) {
    switch (event.Phase) {
        case CameraPathPhase::Play: return PlayPath();
        case CameraPathPhase::Pause: return PausePath();
        case CameraPathPhase::Resume: return ResumePath();
        case CameraPathPhase::Stop: return StopPath();
    }
}

void MainMenuCameraPathManager::OnLateFrame() {
    auto* place = MapMenuCarPlaceController::IsInstantiated() ? MapMenuCarPlaceController::Instance() : nullptr;
    if (place && place->CurrentCar()) {
        const SceneObject& car = *place->CurrentCar()->sceneObject;
        Object().SetPosition(car.Position());
        Object().SetRotation(car.Rotation());
    }
    CameraPathManager::OnLateFrame();
}

// ------------------------------------------------------------------------------------------------------- the benchmark

static void Tell(CameraPathPhase phase) { EventManager::DispatchEvent(BenchmarkCameraPathEvent(phase)); }

void BenchmarkCameraPathManager::PlayPath() {
    CameraPathManager::PlayPath();
    Tell(CameraPathPhase::Play);
}
void BenchmarkCameraPathManager::StopPath() {
    CameraPathManager::StopPath();
    Tell(CameraPathPhase::Stop);
}
void BenchmarkCameraPathManager::PausePath() {
    CameraPathManager::PausePath();
    Tell(CameraPathPhase::Pause);
}
void BenchmarkCameraPathManager::ResumePath() {
    CameraPathManager::ResumePath();
    Tell(CameraPathPhase::Resume);
}

}  // namespace Game
