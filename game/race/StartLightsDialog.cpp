#include "game/race/StartLightsDialog.h"

#include "engine/input/Input.h"
#include "game/car/RaceEvents.h"
#include "game/car/RaceRun.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(StartLightsDialog, raceStartLights, touchHint, keyHint, padHint)

void StartLightsDialog::OnCreated() {
    ShowHint();
    raceStartLights->allGreenEvent = [this] {
        if (IsOpened()) OnAllGreen();
    };
}
void StartLightsDialog::ShowHint() {
    const InputMeans means = Input::Means();
    const bool isPad = padHint && means == InputMeans::Gamepad;
    touchHint->SetActive(means == InputMeans::Fingers);
    keyHint->SetActive(means != InputMeans::Fingers && !isPad);
    if (padHint) padHint->SetActive(isPad);
}
void StartLightsDialog::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &StartLightsDialog::OnPhaseChanged);
}

// The race begins anew, or the player left it.
void StartLightsDialog::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase != RacePhase::StartAnimation && event.Phase != RacePhase::FinishStarted) return;
    StopAllTasks();
    isActive = isGoodToGo = false;
    Close(false);
}

void StartLightsDialog::StartCountdown() {
    isGoodToGo = false;
    isActive = true;
    raceStartLights->StartCountdown();
}

void StartLightsDialog::OnAllGreen() {
    isGoodToGo = true;
    RaceRun::Current()->SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(SetActiveInputEvent(true));
}

}  // namespace Game
