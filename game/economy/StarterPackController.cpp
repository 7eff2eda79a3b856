#include "game/economy/StarterPackController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"

namespace Game {

FIELDS(StarterPackController, countdown, timer, price, loading, buyButton, newMarker)

void StarterPackController::OnCreated() {
    BankItemButton& bankItem = Object().Get<BankItemButton>();
    bankItem.productUpdated.push_back([this](const StoreProduct& product) { ShowProduct(product); });
    loading->SetActive(true);
    buyButton->SetActive(false);
    countdown->SetActive(false);  // nothing runs out that isn't sold
    newMarker->SetActive(false);
    isMarketNew = !Profile().LeagueMarket.IsUpdatedChecked;
    specialOfferData = First(Profile().Bank.SpecialOffers, [&](auto& one) { return one.ItemId == bankItem.productId; });
    UpdateTimer();
    InvokeRepeating(&StarterPackController::UpdateTimer, 1, 1);
}

void StarterPackController::ShowProduct(const StoreProduct& product) {
    price->SetText(product.price);
    loading->SetActive(false);
    buyButton->SetActive(true);
    countdown->SetActive(true);
    if (isMarketNew || !specialOfferData->IsChecked) newMarker->SetActive(true);
    if (specialOfferData->IsChecked) return;
    specialOfferData->IsChecked = true;
    SaveGame();
}

void StarterPackController::UpdateTimer() {
    TimeSpan left = specialOfferData->Expires - GameDateTime::UtcNow();
    timer->SetText(left > TimeSpan() ? LocalizationManager::Get("active_while_timer", TimeUtils::ToLowString(left))
                                     : LocalizationManager::Get("active_last_time"));
}

}  // namespace Game
