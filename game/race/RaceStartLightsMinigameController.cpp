#include "game/race/RaceStartLightsMinigameController.h"

#include "engine/input/Keys.h"
#include "game/frame/EventManager.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(RaceStartLightsMinigameController, TapToBegin, GoButton, raceStartLights)
HANDLERS(RaceStartLightsMinigameController, GoButtonHandler)

void RaceStartLightsMinigameController::OnCreated() {
    raceStartLights->allGreenEvent = [this] { OnAllGreen(); };
    GoButton->SetActive(false);
}
void RaceStartLightsMinigameController::OnEnabled() {
    EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                   {this, &RaceStartLightsMinigameController::OnPhaseChanged});
}
void RaceStartLightsMinigameController::OnDisabled() {
    EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                      {this, &RaceStartLightsMinigameController::OnPhaseChanged});
}
void RaceStartLightsMinigameController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase != RacePhase::StartAnimation) return;  // the race begins anew
    StopAllTasks();
    Close(false);
}

void RaceStartLightsMinigameController::StartCountdown() {
    isGoodToGo = false;
    isActive = true;
    raceStartLights->StartCountdown();
    TapToBegin->SetActive(false);
    GoButton->SetActive(true);
}

void RaceStartLightsMinigameController::OnAllGreen() {
    isGoodToGo = true;
    RaceController::Instance()->SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    if (perfectStartBooster) GoButtonHandler();
}

void RaceStartLightsMinigameController::OnFrame() {
    if (GoButton->IsActive() && (Keys::WentDown(Key::Space) || Keys::WentDown(Key::Return))) GoButtonHandler();
}

void RaceStartLightsMinigameController::GoButtonHandler() {
    if (!isActive || (perfectStartBooster && !isGoodToGo)) return;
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
