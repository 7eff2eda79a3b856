#include "game/economy/CrateCrownSlotController.h"

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CrateCrownSlotContext, IsDisable, IsActive, IsOpen, LeagueRatingPoints, Timer, CrateImage, Progress,
       ProgressTitle, MarkerNumber, ShowMarker)
FIELDS(CrateCrownSlotController, animationTime, commonColor, markerColor, progressImage, orangeBg)
HANDLERS(CrateCrownSlotController, OnClickIsActive, OnClickDisabled, OnClickIsOpen)

CrateCrownSlotContext::CrateCrownSlotContext() {
    Property<bool>* looks[] = {&IsDisable, &IsActive, &IsOpen};
    for (auto* look : looks)
        look->Then([=](bool on) {
            for (auto* other : looks)
                if (on && other != look) *other = false;
        });
}

void CrateCrownSlotController::OnCreated() {
    context = ContextOf<CrateCrownSlotContext>(Object());
    CrateQuests::ValidateQuests(User());
}

void CrateCrownSlotController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::QUESTS_UPDATED, &CrateCrownSlotController::UpdateContext);
    InvokeRepeating(&CrateCrownSlotController::UpdateContext, 0, 10);  // presents come by themselves
}
void CrateCrownSlotController::OnDisabled() { CancelInvoke(); }

void CrateCrownSlotController::UpdateContext() {
    if (auto crate = CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::MAGIC))
        context->CrateImage = LoadPicture(crate->img);
    ShowProgress();
}

void CrateCrownSlotController::ShowProgress() {
    context->IsActive = true;
    auto progress = CrateQuests::GetCrownCrateProgress();
    context->Progress = static_cast<float>(progress.counter) / static_cast<float>(progress.target);
    context->ProgressTitle = std::to_string(progress.counter) + "/" + std::to_string(progress.target);
    context->MarkerNumber = Profile().CrateQuest.Quests.Count();
    context->ShowMarker = context->MarkerNumber > 0;
    bool hasPrize = progress.claimable > 0;
    progressImage->SetColour(hasPrize ? markerColor : commonColor);
    orangeBg->SetActive(hasPrize);
}

Task<> CrateCrownSlotController::CrownCrateAnimation(int start, int end) {
    auto show = [this, start, end](float part) {
        int points = start + static_cast<int>(static_cast<float>(end - start) * part);
        context->LeagueRatingPoints = points;
        auto crate =
            CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::MAGIC, LeagueUtils::GetLeague(points)->index);
        if (crate) context->CrateImage = LoadPicture(crate->img);
        if (!context->IsDisable) ShowProgress();
    };
    co_await CoroutineUtils::DoWithUpdate(animationTime, show);
}

void CrateCrownSlotController::OnClickIsActive() { UiController::Instance()->ShowDialog("CrateMissions"); }

}  // namespace Game
