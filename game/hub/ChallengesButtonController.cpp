#include "game/hub/ChallengesButtonController.h"

#include "game/frame/EventManager.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChallengesButtonContext, ChallengeMarkerCount, IsShowChallengeMarker)
FIELDS(ChallengesButtonController)
HANDLERS(ChallengesButtonController, OnClickStartChallenge)

void ChallengesButtonController::OnEnabled() {
    for (const char* reason :
         {EventTypeConstants::NEW_DAY_STARTED, EventTypeConstants::PLAYER_EXP_UPDATED, Challenges::CRATE_CLAIMED})
        Listen(EventManager::Instance(), reason, &ChallengesButtonController::UpdateMarker);
    UpdateMarker();
}

void ChallengesButtonController::UpdateMarker() {
    auto context = ContextOf<ChallengesButtonContext>(Object());
    context->ChallengeMarkerCount = Challenges::CountWaiting();
    context->IsShowChallengeMarker = context->ChallengeMarkerCount > 0;
}

void ChallengesButtonController::OnClickStartChallenge() {
    UiController::Instance()->ShowDialog<SelectChallengeDialogController>("SelectChallenge")->Initialize();
}

}  // namespace Game
