#include "game/race/RaceCutscenes.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "game/camera/CameraBlackOut.h"
#include "game/camera/FinishCameraModules.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/HandCameraModules.h"
#include "game/camera/RaceCamera.h"
#include "game/camera/StartCameraModules.h"
#include "game/car/FinishCarModifiers.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceEvents.h"
#include "game/car/RaceKeys.h"
#include "game/car/RaceRun.h"
#include "game/car/StartCarModifiers.h"
#include "game/frame/EventManager.h"
#include "game/presentation/AudioController.h"
#include "game/race/AudioControllerBehaviourRace.h"
#include "game/race/RaceScreenController.h"
#include "game/race/RaceStartLightsMinigameController.h"
#include "game/race/RaceTyreMinigameController.h"
#include "game/rules/RaceData.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

namespace {

RaceRun& Race() { return *RaceRun::Current(); }
RaceCamera& Eye() { return *RaceCamera::Instance(); }
CarControl& Player() { return *Eye().target; }

void PlayAmbience() { AudioController::Instance()->StartPlay(true, AudioController::AMBIENCE, true); }
void StopAmbience() { AudioController::Instance()->StopPlay(AudioController::AMBIENCE); }

// Shown while it lives: the player may leave in the middle of a shot.
struct BlackStripes {
    BlackStripes() { Show(true); }
    ~BlackStripes() { Show(false); }
    BlackStripes(const BlackStripes&) = delete;

private:
    static void Show(bool on) {
        auto* ui = UiController::IsInstantiated() ? UiController::Instance() : nullptr;
        auto* screen = ui ? ui->GetOpenedScreen<RaceScreenController>(ScreenType::Race) : nullptr;
        if (screen) screen->BlackStripes->SetActive(on);
    }
};

Task<> PlayerReady(Hold<StartLightsDialog> lights) {
    while (!lights->IsPlayerReady()) co_await NextFrame();
}
// True when the player had enough of it, not of the card that still covers it.
Task<bool> SkippableWait(Ptr<RaceCameraModule> shot) {
    RaceKeys keys;
    for (;; co_await NextFrame()) {
        if (keys.AnyWentDown() && !SplashScreenController::Instance()->IsActive()) co_return true;
        if (!shot->IsActive()) co_return false;  // asked last: a press in this picture counts, too
    }
}

}  // namespace

// ------------------------------------------------------------------------------------------------------------- starts

Task<> CutsceneRaceStartRegular::Play() {
    constexpr float OutOfSight = 0.98f;
    Player().SetPositionAndRotation(OutOfSight);
    PlayAmbience();
    Ptr<RaceCameraModule> rivals = Eye().SetActiveModule<RaceCameraModuleBeforeStartLights>();
    bool isSkipped = co_await SkippableWait(rivals);
    Eye().StopCurrentModule();

    auto rollIn = Player().GetCarModifier<StartStandingPlayerCarModifier>();
    rollIn->Start();
    OpenLights();
    Ptr<RaceCameraModule> stand = ShowPlayer();
    if (!isSkipped) co_await SkippableWait(stand);
    rollIn->Stop();
    Eye().StopCurrentModule();
    Race().SetPhase(RacePhase::Ready);
}

void CutsceneRaceStartRegular::OpenLights() {
    UiController::Instance()->ShowDialog<RaceStartLightsMinigameController>("RaceStartLights")->Init(false);
}
Ptr<RaceCameraModule> CutsceneRaceStartRegular::ShowPlayer() {
    return Eye().SetActiveModule<RaceCameraModuleDuringStartLights>();
}

Task<> CutsceneRaceStartBrakeRace::Play() {
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Race);
    return CutsceneRaceStartRegular::Play();
}
void CutsceneRaceStartBrakeRace::OpenLights() { UiController::Instance()->ShowDialog("BrakeStartLights"); }
Ptr<RaceCameraModule> CutsceneRaceStartBrakeRace::ShowPlayer() {
    return Eye().SetActiveModule<RaceCameraModuleStartBrakeRace>();
}

Task<> CutsceneRaceStartMoving::Play() {
    AudioControllerBehaviourRace::Create(Player());
    Player().GetCarModifier<StartMovingPlayerCarModifier>()->Start();
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    Ptr<RaceCameraModule> shot = Eye().SetActiveModule<RaceCameraModuleStartMoving>();
    co_await shot->Wait();
    Race().SetPhase(RacePhase::Go);
    Eye().SetActiveModule<RaceCameraModuleDuringRace>();
    co_await Seconds(1);
    EventManager::DispatchEvent(EventTypeConstants::RACE_UI_SHOW);
}

Task<> CutsceneRaceStartCameraOnTail::Play() {
    RaceCameraRaceSettings& settings = *Eye().raceSettings;
    settings.yAngle += 180;
    settings.xAngle = 0;
    settings.minDistance = 4;
    settings.maxDistance = 5;
    settings.targetOffset = {0, 0.6f, 0};
    StopAmbience();
    AudioControllerBehaviourRace::Create(Player());
    Player().GetCarModifier<StartMovingPlayerCarModifier>()->Start();
    Eye().ApplyParameters();
    Eye().SetActiveModule<RaceCameraModuleDuringRace>()->Modify();
    Race().SetPhase(RacePhase::Go);
    co_return;
}

Task<> CutsceneRaceStartBeforeTyreMinigame::Play() {
    PlayAmbience();
    Ptr<RaceCameraModuleDragStart> intro = Eye().SetActiveModule<RaceCameraModuleDragStart>();
    {
        BlackStripes stripes;
        while (intro->IsInFirstShot()) co_await NextFrame();
    }
    UiController::Instance()->ShowDialog("RaceTyreMinigame");
    co_await intro->Wait();
    Eye().ApplyParameters();
    Race().SetPhase(RacePhase::StartMinigame);
}

Task<> CutsceneRaceTyreMinigame::Play() {
    constexpr float Rest = 2;
    auto* fader = CameraBlackOut::Find();
    Hold<RaceTyreMinigameController> game = Scenes::FindFirst<RaceTyreMinigameController>();
    Eye().SetActiveModule<RaceCameraModuleShakingHands>();
    while (!game->isStarted && !game->isSkipped) co_await NextFrame();
    Eye().StopCurrentModule();
    auto burnout = Player().GetCarModifier<StartDragPlayerCarModifier>();
    bool isPlayed = game->isStarted;
    if (isPlayed) {
        burnout->Start();
        Ptr<RaceCameraModule> shot = Eye().SetActiveModule<RaceCameraModuleMinigameVibro>();
        co_await shot->Wait();
        Eye().StopCurrentModule();
        game->EndGame();
        co_await Seconds(std::max(0.f, Rest - fader->BleachAnimationTime));
    }
    game->Hide();
    co_await fader->BlackOutWait(false);
    if (isPlayed) burnout->ResetCarParamsToDefault();
    fader->BlackOut(true);
    Race().SetPhase(RacePhase::Ready);
}

// -------------------------------------------------------------------------------------------------------- start lights

Task<> CutsceneRaceStartLights::Play() {
    return Race().Description().Type == RaceType::Drag ? PlayDrag() : PlayRegular();
}

Task<> CutsceneRaceStartLights::PlayRegular() {
    const bool isBrake = Race().Description().Type == RaceType::Brake;
    Hold<StartLightsDialog> lights = Scenes::FindFirst<StartLightsDialog>();
    Eye().SetActiveModule<RaceCameraModuleShakingHands>();
    co_await PlayerReady(lights);
    lights->StartCountdown();
    Race().SetPhase(RacePhase::Steady);
    Ptr<RaceCameraModule> steady = Eye().SetActiveModule<RaceCameraModuleSteady>();
    // After a false start a car may never get going.
    while (steady->IsActive() && (lights->IsOpened() || lights->Result || Player().IsRunning())) co_await NextFrame();
    if (Player().IsRunning()) {
        Ptr<RaceCameraModule> reach = Eye().SetActiveModule<RaceCameraModuleReachTarget>();
        co_await reach->Wait();
    }
    StopAmbience();
    Eye().SetActiveModule<RaceCameraModuleDuringRace>();
    const float uiDelay = isBrake ? 1 : 0;
    co_await BeginRace(lights, uiDelay);
}

Task<> CutsceneRaceStartLights::PlayDrag() {
    auto lights = UiController::Instance()->ShowDialog<RaceStartLightsMinigameController>("RaceStartLights");
    lights->Init(false);
    Ptr<RaceCameraModule> ready = Eye().SetActiveModule<RaceCameraModuleDragReady>();
    bool isSkipped = co_await SkippableWait(ready);
    Eye().StopCurrentModule();
    if (isSkipped) CameraBlackOut::Find()->BlackOutInstant(true);
    Eye().SetActiveModule<RaceCameraModuleDuringDragRace>();
    if (!isSkipped) co_await PlayerReady(lights);  // who presses something while it asks him to is
    lights->StartCountdown();
    Race().SetPhase(RacePhase::Steady);
    while (!Player().IsRunning()) co_await NextFrame();
    StopAmbience();
    co_await BeginRace(lights, 1);
}

Task<> CutsceneRaceStartLights::BeginRace(Hold<StartLightsDialog> lights, float uiDelay) {
    co_await lights->Wait();
    if (!lights->Result) {
        Player().isFinished = Player().isFalseStart = true;
        Race().SetPhase(RacePhase::FinishStarted);
        co_return;
    }
    AudioControllerBehaviourRace::Create(Player());
    if (uiDelay > 0) co_await Seconds(uiDelay);
    EventManager::DispatchEvent(EventTypeConstants::RACE_UI_SHOW);
}

// -------------------------------------------------------------------------------------------------------------- finish

Task<> CutsceneRaceFinish::Play() {
    AudioControllerBehaviourRace::Stop();
    CameraBlackOut::Find()->BlackOutInstant(true);  // the player may have left while it was dark
    return Race().Description().Type == RaceType::Brake ? PlayBrake() : PlayRegular();
}

void CutsceneRaceFinish::Tell(bool isWon) {
    AudioController::Instance()->PlayResult(isWon);
    Race().SetPhase(isWon ? RacePhase::FinishEndedWin : RacePhase::FinishEndedLose);
}

Task<> CutsceneRaceFinish::PlayRegular() {
    PlayAmbience();
    if (!Player().isFalseStart) {
        auto runOut = Player().GetCarModifier<FinishPlayerFirstCarModifier>();
        runOut->Start();
        Eye().SetActiveModule<RaceCameraModuleFinish1>();
        float speed = Player().Speed();  // who never got going stands here
        float seconds = speed > 0 ? FinishPlayerFirstCarModifier::DISTANCE / speed : runOut->Duration();
        co_await Seconds(std::min(seconds, runOut->Duration()));
    }
    bool isWon = Race().IsWon();
    Tell(isWon);
    Ptr<CarModifier> stop;
    if (isWon)
        stop = Player().GetCarModifier<FinishPlayerSecondWinCarModifier>();
    else
        stop = Player().GetCarModifier<FinishPlayerSecondLoseCarModifier>();
    stop->Start();
    Eye().SetActiveModule<RaceCameraModuleFinish2>();
    while (stop->Enabled()) co_await NextFrame();
    Race().SetPhase(RacePhase::AfterFinish);
    Eye().SetActiveModule<RaceCameraModuleShakingHands>();
}

// The car has its own brakes; only after a false start it slides by itself.
Task<> CutsceneRaceFinish::PlayBrake() {
    constexpr float LookAtIt = 2;
    const bool isWon = Race().IsWon();
    if (Player().isFalseStart) {
        Tell(false);
        Ptr<CarModifier> slide = Player().GetCarModifier<FinishPlayerSecondCarModifier>();
        slide->Start();
        Eye().SetActiveModule<RaceCameraModuleFinishBrake>();
        while (slide->Enabled()) co_await NextFrame();
    } else {
        while (!isWon && Player().Speed() > 0) co_await NextFrame();
        Player().isCalcPhysics = false;
        Tell(isWon);
        Eye().SetActiveModule<RaceCameraModuleFinishBrake>();
        co_await Seconds(LookAtIt);
    }
    PlayAmbience();
    Race().SetPhase(RacePhase::AfterFinish);
    Eye().SetActiveModule<RaceCameraModuleShakingHands>();
}

}  // namespace Game
