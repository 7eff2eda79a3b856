#include "game/race/CutsceneRaceController.h"

#include "game/car/RaceRun.h"
#include "game/frame/EventManager.h"
#include "game/presentation/AudioController.h"
#include "game/race/AudioControllerBehaviourRace.h"
#include "game/race/RaceCutscenes.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(CutsceneRaceController)

void CutsceneRaceModule::Start() { animation = Controller.StartTask(Play()); }

void CutsceneRaceController::OnCreated() {
    modules = {New<CutsceneRaceStartRegular>(*this),
               New<CutsceneRaceStartBrakeRace>(*this),
               New<CutsceneRaceStartMoving>(*this),
               New<CutsceneRaceStartCameraOnTail>(*this),
               New<CutsceneRaceStartBeforeTyreMinigame>(*this),
               New<CutsceneRaceTyreMinigame>(*this),
               New<CutsceneRaceStartLights>(*this),
               New<CutsceneRaceFinish>(*this)};
}

void CutsceneRaceController::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &CutsceneRaceController::OnRacePhaseChagedHandler);
}
void CutsceneRaceController::OnDisabled() {
    StopCurrentModule();
    AudioControllerBehaviourRace::Stop();
    if (AudioController::IsInstantiated()) AudioController::Instance()->StopPlay(AudioController::AMBIENCE);
}

void CutsceneRaceController::StopCurrentModule() {
    if (auto module = std::exchange(currentModule, nullptr)) module->Stop();
}

void CutsceneRaceController::OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event) {
    switch (event.Phase) {
        case RacePhase::StartAnimation: return ChooseStart();
        case RacePhase::StartMinigame: return SetActiveModule<CutsceneRaceTyreMinigame>();
        case RacePhase::Ready: return SetActiveModule<CutsceneRaceStartLights>();
        case RacePhase::FinishStarted: return SetActiveModule<CutsceneRaceFinish>();
        default: return;
    }
}

void CutsceneRaceController::ChooseStart() {
    RaceRun& run = *RaceRun::Current();
    const RaceData& race = run.Description();
    if (race.Type == RaceType::Brake)
        SetActiveModule<CutsceneRaceStartBrakeRace>();
    else if (race.StartMinigame)
        SetActiveModule<CutsceneRaceStartBeforeTyreMinigame>();
    else if (race.StartType == RaceStartType::CameraOnTail)
        SetActiveModule<CutsceneRaceStartCameraOnTail>();
    else if (race.StartType == RaceStartType::Moving)
        SetActiveModule<CutsceneRaceStartMoving>();
    else if (race.Type == RaceType::Drag) {
        StopCurrentModule();
        run.SetPhase(RacePhase::Ready);
    } else
        SetActiveModule<CutsceneRaceStartRegular>();
}

}  // namespace Game
