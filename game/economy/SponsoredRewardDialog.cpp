#include "game/economy/SponsoredRewardDialog.h"

#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SponsoredRewardDialogItem, image, rankText, rewardText)
FIELDS(SponsoredRewardDialog, tmpTimeText, prizeText, row, itemsParent)
HANDLERS(SponsoredRewardDialog, ReceivePrize)
FIELDS(SponsoredRewardPanelContext, IsWaiting)
FIELDS(SponsoredRewardPanel)
HANDLERS(SponsoredRewardPanel, OnClick)

void SponsoredRewardDialogItem::Show(const SponsoredReward::Share& share) {
    image->SetTexture(CarRenders::GetCarRender(share.car));
    rankText->SetText(std::to_string(share.rank));
    rewardText->SetText(std::to_string(share.reward));
    rewardText->Object().Parent()->SetActive(share.reward > 0);
}

void SponsoredRewardDialog::OnCreated() {
    SponsoredReward::Payout payout = SponsoredReward::Pay();
    for (const auto& share : payout.shares)
        Instantiate(row, itemsParent.Get()).Get<SponsoredRewardDialogItem>().Show(share);
    const bool isPaid = payout.total > 0;
    prizeText->SetText(std::to_string(payout.total));
    prizeText->Object().Parent()->SetActive(isPaid);
    if (isPaid)
        tmpTimeText->SetText(
            LocalizationManager::Get("sponsored_timer", TimeUtils::ToLowString(TimeSpan::FromHours(payout.hours))));
    else
        InvokeRepeating(&SponsoredRewardDialog::UpdateTimer, 0, 1);
}

void SponsoredRewardDialog::UpdateTimer() {
    // A full hour is paid when the dialog opens again: the hub marks it.
    if (SponsoredReward::IsWaiting()) return tmpTimeText->SetText("");
    tmpTimeText->SetText(
        LocalizationManager::Get("sponsored_next", TimeUtils::ToLowString(SponsoredReward::GetWaitingTime())));
}

void SponsoredRewardPanel::OnEnabled() {
    UserProfileExtensions::CheckCarsPassiveReward(User());
    Refresh();
    InvokeRepeating(&SponsoredRewardPanel::Refresh, 1, 1);
}
void SponsoredRewardPanel::OnDisabled() { CancelInvoke(); }

void SponsoredRewardPanel::Refresh() {
    ContextOf<SponsoredRewardPanelContext>(Object())->IsWaiting = SponsoredReward::IsWaiting();
}

void SponsoredRewardPanel::OnClick() {
    UiController::Instance()->ShowDialog("SponsoredReward");
    Refresh();
}

}  // namespace Game
