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
    tmpTimeText->SetText(LocalizationManager::Get(
        isPaid ? "sponsored_timer" : "sponsored_next",
        TimeUtils::ToLowString(isPaid ? TimeSpan::FromHours(payout.hours) : SponsoredReward::GetWaitingTime())));
    prizeText->SetText(std::to_string(payout.total));
    prizeText->Object().Parent()->SetActive(isPaid);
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
