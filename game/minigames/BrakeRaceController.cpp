#include "game/minigames/BrakeRaceController.h"

#include "engine/core/Time.h"
#include "engine/scene/BezierSpline.h"
#include "game/camera/RaceCamera.h"
#include "game/car/Trajectory.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/minigames/BrakeRaceCar.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/rules/RaceGenerators.h"

namespace Game {

FIELDS(BrakeRaceTrack, startPlayerTime)
FIELDS(BrakeRaceController, trackTemplates, stage)

// Its points lie evenly.
Ptr<Trajectory> BrakeRaceController::ToLine(const BezierSpline& spline) {
    constexpr float Step = 0.1f;  // metres
    List<Vector3> points{spline.PointAt(0)};
    for (float t = 0; t < 1;) points.push_back(spline.MoveAlong(t, Step));
    return New<Trajectory>(TrajectoryInfo{}, points);
}

void BrakeRaceController::Initialize(float time, const Ptr<CarData>& car) {
    Restart();
    goalTime = time;
    trackTime = 0;
    isWon = false;
    description = RaceGenerators::GenerateRaceBrake(car);
    currentStage = ResourcesManager::InstantiatePrefab(Object(), stage);
    currentTrack = ResourcesManager::InstantiatePrefab(Object(), Extensions::GetRandom(trackTemplates));
    line = ToLine(*currentTrack->FindInChildren<BezierSpline>());

    CarVisualSettings settings = SoftLamps;
    settings.vinylTextureScale = 0.5f;
    playerCar = Car::Make<BrakeRaceCar>(car, settings, Object(), "BrakeRaceCar");
    BrakeRaceCarControl& control = *PlayerControl();
    control.Trajectory = line;
    control.startTime = currentTrack->Get<BrakeRaceTrack>().startPlayerTime;
    control.SetParams(New<CarParams>(*car));
    control.InitModifiers();
    control.SetPositionAndRotation(control.startTime);

    RaceCamera::Instance()->target = control;
    RaceCamera::Instance()->Initialize(RaceType::Brake);
    SettingsManager::ApplyConditional(*GlobalData::GameSettings, true);
}

void BrakeRaceController::Restart() {
    Clear();
    Leave();  // nobody is told
    Enter();
}

void BrakeRaceController::OnDisabled() {
    Clear();
    Leave();
    if (GlobalData::GameSettings) SettingsManager::ApplyConditional(*GlobalData::GameSettings, false);
}

void BrakeRaceController::Clear() {
    if (playerCar) playerCar->Destroy();
    playerCar = nullptr;
    for (auto& object : {currentTrack, currentStage})
        if (object) object->DestroyNow();
}

BrakeRaceCarControl* BrakeRaceController::PlayerControl() const {
    return playerCar ? dynamic_cast<BrakeRaceCarControl*>(playerCar->controlComp.Get()) : nullptr;
}

void BrakeRaceController::OnFrame() {
    if (Phase() != RacePhase::Go) return;
    trackTime += Time::Delta();
    if (timer() <= 0) Finish(*playerCar);
}

void BrakeRaceController::Finish(Car&) {
    if (PlayerControl()->isFinished) return;
    PlayerControl()->Finish();
    isWon = PlayerControl()->isInFinishCollider && timer() > 0;
    SetPhase(RacePhase::FinishStarted);
}

void BrakeRaceController::Cancel() {
    BrakeRaceCarControl& control = *PlayerControl();
    if (control.isFinished) return;
    control.Finish();
    control.finishElapsedTime = CarControl::NotFinished;
    SetPhase(RacePhase::FinishStarted);
}

}  // namespace Game
