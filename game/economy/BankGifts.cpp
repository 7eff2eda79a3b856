#include "game/economy/BankGifts.h"

#include "game/data/ProfileDialogs.h"
#include "game/economy/BankItemInfoController.h"
#include "game/economy/MarketOffers.h"
#include "game/online/AdsAlertController.h"
#include "game/ui/DialogUtils.h"
#include "game/ui/MenuDialogs.h"

namespace Game {

FIELDS(AdsRewardBankItemController, reward)
HANDLERS(AdsRewardBankItemController, OnClick, WatchAdsForReward)
FIELDS(BankKeyForGoldController, idResource, idPrice, resAmount, priceAmount, mainItem)
HANDLERS(BankKeyForGoldController, OnClick)

static void ShowGrant(const ResourceItem& item) {
    if (Dialogs.ShowRewards) Dialogs.ShowRewards({item});
}

// ----------------------------------------------------------------------------------------------------------- videos

void AdsRewardBankItemController::OnStart() {
    prize = MarketOffers::GetVideoReward();
    CheckAvailability();
    reward->UpdateWith(prize);
}

void AdsRewardBankItemController::CheckAvailability() {
    if (!MarketOffers::IsVideoRewardLeft()) Object().Destroy();
}

Task<> AdsRewardBankItemController::ShowInfo() {
    auto dialog = UiController::Instance()->ShowDialog<BankItemInfoMarketController>("BankItemInfoMarket");
    dialog->Initialize(prize);
    co_await dialog->Wait();
    if (dialog->Result) co_await WatchAdsForRewardRoutine();
}

Task<> AdsRewardBankItemController::WatchAdsForRewardRoutine() {
    auto dialog = UiController::Instance()->ShowDialog<AdsAlertController>("Alerts/AdsAlert");
    dialog->Initialize(AdsType::RewardedVideo);
    co_await dialog->Wait();
    if (dialog->Result)
        GetResourcesForAdvertisement();
    else
        MenuDialogs::Tell("market_no_video");
}

void AdsRewardBankItemController::GetResourcesForAdvertisement() {
    MarketOffers::ClaimVideoReward();
    ShowGrant(prize);
    CheckAvailability();
}

// --------------------------------------------------------------------------------------------------------- exchange

void BankKeyForGoldController::OnCreated() { mainItem->UpdateWith({idResource, resAmount}); }

void BankKeyForGoldController::OnClick() {
    if (MarketOffers::Exchange({idResource, resAmount}, {idPrice, priceAmount}))
        ShowGrant({idResource, resAmount});
    else if (idPrice == ResourceIdConstants::GOLD)
        DialogUtils::ShowAlertDialogByCurrency(idPrice, priceAmount);
}

}  // namespace Game
