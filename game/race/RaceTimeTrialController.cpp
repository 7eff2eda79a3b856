#include "game/race/RaceTimeTrialController.h"

#include "game/frame/EventManager.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(RaceTimeTrialContext, IsWithRival, TimeLimitText)
FIELDS(RaceTimeTrialController)

void RaceTimeTrialController::OnCreated() {
    RaceNitroHudController::OnCreated();
    trial = Cast<RaceTimeTrialContext>(context);
    trial->IsWithRival = !RaceController::Instance()->BotCars().empty();
    Listen(EventManager::Instance(), EventTypeConstants::START_LIGHTS_GO, &RaceTimeTrialController::ShowAtOnce);
}

void RaceTimeTrialController::OnFrame() {
    auto* race = RaceController::Instance();
    if (context->IsUiVisisble) {
        ShowProgress();
        if (trial->IsWithRival)
            ShowPlace(race->PlayerPlace, race->BotCars()[0]->controlComp.Get());
        else
            trial->TimeLimitText = TimeLeft();
    }
    UpdateNitro();
    context->WinStatus = Clock(race->TrackTime());
    UpdateDriftNitroMessages();
}

}  // namespace Game
