#include "game/economy/CrateCrownSlotController.h"

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/EventManager.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CrateCrownSlotContext, CrateImage, Progress, ProgressTitle, MarkerNumber, ShowMarker, HasPrize)
FIELDS(CrateCrownSlotController)
HANDLERS(CrateCrownSlotController, OnClickIsActive)

using Controller = CrateCrownSlotController;

void Controller::OnCreated() {
    context = ContextOf<CrateCrownSlotContext>(Object());
    UserProfileExtensions::ValidateQuests(*GlobalData::UserProfile);
}

void Controller::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::QUESTS_UPDATED, {this, &Controller::UpdateContext});
    UpdateContext();
}
void Controller::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::QUESTS_UPDATED, {this, &Controller::UpdateContext});
}

void Controller::UpdateContext() {
    if (auto crate = CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::MAGIC))
        context->CrateImage = LoadPicture(crate->img);
    auto progress = LeagueUtils::GetCrownCrateProgress();
    context->Progress = static_cast<float>(progress.counter) / static_cast<float>(progress.target);
    context->ProgressTitle = std::to_string(progress.counter) + "/" + std::to_string(progress.target);
    context->MarkerNumber = GlobalData::UserProfile->UserProfileData->CrateQuest.Quests.Count();
    context->ShowMarker = context->MarkerNumber > 0;
    context->HasPrize = progress.claimable > 0;
}

void Controller::OnClickIsActive() { MenuDialogs::Open("CrateMissions"); }

}  // namespace Game
