#include "game/race/RetryAlertController.h"

#include "game/data/ResourceItem.h"
#include "game/frame/LocalizationManager.h"
#include "game/online/AdsAlertController.h"
#include "game/online/OutsideServices.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceRetry.h"

namespace Game {

FIELDS(RetryAlertController, priceGoldText, descriptionText, adsButton)
HANDLERS(RetryAlertController, OnClickGold, OnClickAds)

void RetryAlertController::OnCreated() {
    auto gold = ConfigurationsExtensions::GetConfiguration(ResourceItem(ResourceIdConstants::GOLD, 1));
    priceGoldText->SetText(ConfigurationsExtensions::GetColorAmount(*gold, RaceRetry::GetPrice()));
    adsButton->SetActive(OutsideServices::OfferWall->IsAvailable());
}
void RetryAlertController::Initialize(int wins, RaceOrigin series) {
    lostRace = series;
    descriptionText->SetText(LocalizationManager::Get("retry_alert_description", wins));
}

void RetryAlertController::OnClickGold() {
    if (RaceRetry::Buy(lostRace)) Close(true);
}

Task<> RetryAlertController::OnClickAds() {
    if (!co_await WatchVideo()) co_return;
    RaceRetry::Give(lostRace);
    Close(true);
}

}  // namespace Game
