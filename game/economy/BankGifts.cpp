#include "game/economy/BankGifts.h"

#include "engine/scene/Scene.h"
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
    CheckAvailability();
    reward->UpdateWith(MarketOffers::GetVideoReward());
}

void AdsRewardBankItemController::CheckAvailability() {
    if (!MarketOffers::IsVideoRewardLeft() || !OutsideServices::OfferWall->IsAvailable()) Object().Destroy();
}

// Both belong to the UI root: a season that ends meanwhile builds the market anew, and the video pays all the same.
static Task<> Watch() {
    if (!co_await WatchVideo()) co_return;
    MarketOffers::ClaimVideoReward();
    if (Dialogs.ShowRewards) Dialogs.ShowRewards({MarketOffers::GetVideoReward()}, "");
    for (auto* tile : Scenes::FindAll<AdsRewardBankItemController>()) tile->CheckAvailability();
}
static Task<> ShowInfo() {
    auto dialog = UiController::Instance()->ShowDialog<BankItemInfoMarketController>("BankItemInfoMarket");
    dialog->Initialize(MarketOffers::GetVideoReward());
    co_await dialog->Wait();
    if (dialog->Result) co_await Watch();
}

void AdsRewardBankItemController::OnClick() { UiController::Instance()->StartTask(ShowInfo()); }
void AdsRewardBankItemController::WatchAdsForReward() { UiController::Instance()->StartTask(Watch()); }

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
