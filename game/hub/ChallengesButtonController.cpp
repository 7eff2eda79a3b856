#include "game/hub/ChallengesButtonController.h"

#include "game/frame/EventManager.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChallengesButtonContext, ChallengeMarkerCount, IsShowChallengeMarker)
FIELDS(ChallengesButtonController)
HANDLERS(ChallengesButtonController, OnClickStartChallenge)

void ChallengesButtonController::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::NEW_DAY_STARTED,
                                   {this, &ChallengesButtonController::UpdateMarker});
    EventManager::AddEventListener(EventTypeConstants::PLAYER_EXP_UPDATED,
                                   {this, &ChallengesButtonController::UpdateMarker});
    UpdateMarker();
}
void ChallengesButtonController::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::NEW_DAY_STARTED,
                                      {this, &ChallengesButtonController::UpdateMarker});
    EventManager::RemoveEventListener(EventTypeConstants::PLAYER_EXP_UPDATED,
                                      {this, &ChallengesButtonController::UpdateMarker});
}

void ChallengesButtonController::UpdateMarker() {
    auto context = ContextOf<ChallengesButtonContext>(Object());
    context->ChallengeMarkerCount = Challenges::CountWaiting();
    context->IsShowChallengeMarker = context->ChallengeMarkerCount > 0;
}

Task<> ChallengesButtonController::OnClickStartChallenge() {
    auto dialog = UiController::Instance()->ShowDialog<SelectChallengeDialogController>("SelectChallenge");
    dialog->Initialize();
    co_await dialog->Wait();
    UpdateMarker();
}

}  // namespace Game
