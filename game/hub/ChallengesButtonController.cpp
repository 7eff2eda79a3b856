#include "game/hub/ChallengesButtonController.h"

#include "game/frame/EventManager.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChallengesButtonContext, ChallengeMarkerCount, IsShowChallengeMarker)
FIELDS(ChallengesButtonController)
HANDLERS(ChallengesButtonController, OnClickStartChallenge)

void ChallengesButtonController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::NEW_DAY_STARTED, &ChallengesButtonController::UpdateMarker);
    Listen(EventManager::Instance(), EventTypeConstants::PLAYER_EXP_UPDATED, &ChallengesButtonController::UpdateMarker);
    UpdateMarker();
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
