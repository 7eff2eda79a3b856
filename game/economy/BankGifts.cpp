#include "game/economy/BankGifts.h"

#include "game/economy/BankItemInfoController.h"
#include "game/economy/MarketConfirmController.h"
#include "game/online/AdsAlertController.h"
#include "game/online/OutsideServices.h"
#include "game/rules/Goods.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/ProfileDialogs.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(AdsRewardBankItemController, reward)
HANDLERS(AdsRewardBankItemController, OnClick, WatchAdsForReward)
FIELDS(BankKeyForGoldController, idResource, idPrice, resAmount, priceAmount, mainItem)
HANDLERS(BankKeyForGoldController, OnClick, ShowOffer)

// ----------------------------------------------------------------------------------------------------------- videos

void AdsRewardBankItemController::OnStart() {
    prize = MarketOffers::GetVideoReward();
    CheckAvailability();
    reward->UpdateWith(prize);
}

void AdsRewardBankItemController::CheckAvailability() {
    if (!MarketOffers::IsVideoRewardLeft() || !OutsideServices::OfferWall->IsAvailable()) Object().Destroy();
}

Task<> AdsRewardBankItemController::ShowInfo() {
    auto dialog = UiController::Instance()->ShowDialog<BankItemInfoMarketController>("BankItemInfoMarket");
    dialog->Initialize(prize);
    co_await dialog->Wait();
    if (dialog->Result) co_await WatchAdsForRewardRoutine();
}

Task<> AdsRewardBankItemController::WatchAdsForRewardRoutine() {
    if (co_await WatchVideo()) GetResourcesForAdvertisement();
}

void AdsRewardBankItemController::GetResourcesForAdvertisement() {
    MarketOffers::ClaimVideoReward();
    if (Dialogs.ShowRewards) Dialogs.ShowRewards({prize}, "");
    CheckAvailability();
}

// --------------------------------------------------------------------------------------------------------- exchange

void BankKeyForGoldController::OnCreated() { mainItem->UpdateWith({idResource, resAmount}); }

void BankKeyForGoldController::OnClick() { Goods(ResourceItem(idResource, resAmount)).Sell({{idPrice, priceAmount}}); }
void BankKeyForGoldController::ShowOffer() {
    MarketConfirmController::Open(New<MarketItem>(MarketItem{.MarketType = "exchange",
                                                             .ResourceId = idResource,
                                                             .ResourceAmount = resAmount,
                                                             .PriceId = idPrice,
                                                             .PriceAmount = priceAmount}));
}

}  // namespace Game
