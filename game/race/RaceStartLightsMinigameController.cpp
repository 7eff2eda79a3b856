#include "game/race/RaceStartLightsMinigameController.h"

#include "engine/ui/Button.h"
#include "game/car/RaceRun.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(RaceStartLightsMinigameController, TapToBegin, GoButton, GoWhen)
HANDLERS(RaceStartLightsMinigameController, GoButtonHandler)

void RaceStartLightsMinigameController::OnCreated() {
    StartLightsDialog::OnCreated();
    GoButton->SetActive(false);
    // A touch while the car rolls to its place only ends that.
    TapToBegin->SetActive(RaceRun::Current()->Phase() == RacePhase::Ready);
}
void RaceStartLightsMinigameController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Ready) TapToBegin->SetActive(true);
    StartLightsDialog::OnPhaseChanged(event);
}

void RaceStartLightsMinigameController::StartCountdown() {
    StartLightsDialog::StartCountdown();
    TapToBegin->SetActive(false);
    GoButton->SetActive(true);
}

void RaceStartLightsMinigameController::OnAllGreen() {
    StartLightsDialog::OnAllGreen();
    GoWhen->SetActive(false);  // the lights go out soon: who is late must not wait for them
    GoButton->FindInChildren<Button>(true)->atOnce = true;  // not before: a thumb that only rests there starts nothing
    if (perfectStartBooster) GoButtonHandler();
}

void RaceStartLightsMinigameController::GoButtonHandler() {
    if (!isActive || (perfectStartBooster && !isGoodToGo)) return;
    if (!raceStartLights->HasLit()) return;  // the second press of a double one, of which the first said "ready"
    isActive = false;
    GoButton->SetActive(false);
    if (isGoodToGo) {
        EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
        Close(true);
    } else {
        EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_FALSE_START);
        StartTask(EndFalseStart());
    }
}

Task<> RaceStartLightsMinigameController::EndFalseStart() {
    co_await raceStartLights->AnimateFalseStart();
    Close(false);
}

}  // namespace Game
