#include "game/economy/MarketCardItem.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketConfirmController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/MarketOffers.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(MarketCardItem, title, amount, priceText, priceOldText, alert, priceImage, cardObject, soldOut, amountGO, freeGo,
       priceGo, locked)
HANDLERS(MarketCardItem, OnClick)
FIELDS(MarketCardsController, itemParent, newMarker, itemTemplate, timer)
FIELDS(MarketBoosters, parentContent, itemTemplate)

// ------------------------------------------------------------------------------------------------------------ tile

void MarketCardItem::Init(const Ptr<MarketItem>& offer) {
    using namespace ResourceTypeConstants;
    item = offer;
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->ResourceId, 1));
    int price = item->PriceFinal();
    if (price > 0) {
        auto currency = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->PriceId, price));
        priceImage->SetSprite(LoadPicture(currency->imageType));
        priceText->SetText(ConfigurationsExtensions::GetAmount(price));
        priceOldText->SetText(ConfigurationsExtensions::GetAmount(item->PriceAmount));
        priceOldText->Object().SetActive(price != item->PriceAmount);
    }
    amount->SetText("x" + std::to_string(item->ResourceAmount));
    amountGO->SetActive(resource->type == BLUEPRINT || resource->type == UPGRADE_CARD || resource->type == CURRENCY);
    title->SetText(CardUtils::GetTitlecard(*resource));
    UpdateState();
}

// The card tells what the player has of it, which other purchases change.
void MarketCardItem::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &MarketCardItem::OnResourcesChanged);
}
void MarketCardItem::OnResourcesChanged(const ProfileResourcesChangedEvent& event) {
    if (item && item->ResourceId == event.ResourceId) UpdateState();
}

void MarketCardItem::UpdateState() {
    bool isFree = item->PriceFinal() == 0;
    cardObject->UpdateWith(item->ResourceId);
    soldOut->SetActive(item->IsSold);
    priceGo->SetActive(!item->IsSold && !isFree);
    freeGo->SetActive(!item->IsSold && isFree);
    if (locked) locked->SetActive(false);
    if (alert) alert->SetText("");
}

Task<> MarketCardItem::OnClick() {
    Hold<MarketConfirmController> dialog = MarketConfirmController::Open(item);
    co_await dialog->Wait();
    UpdateState();
}

// -------------------------------------------------------------------------------------------------------- sections

void MarketCardsController::OnCreated() { Show(); }

void MarketCardsController::Show() {
    itemParent->DestroyChildrenNow();
    for (const auto& offer : Profile().LeagueMarket.Items) {
        offer->MarketType = "cards";
        Instantiate(itemTemplate, itemParent.Get()).Get<MarketCardItem>().Init(offer);
    }
    newMarker->SetActive(!Profile().LeagueMarket.IsUpdatedChecked);
}

void MarketCardsController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::MARKET_REFRESHED, &MarketCardsController::Show);
    InvokeRepeating(&MarketCardsController::UpdateTimer, 0, 1);
}
void MarketCardsController::OnDisabled() { CancelInvoke(); }

void MarketCardsController::UpdateTimer() {
    DateTime next = LeagueMarket::GetLastMarketRefreshTime() + TimeSpan{TimeSpan::PerDay};
    timer->SetText(TimeUtils::ToLowString(next - GameDateTime::UtcNow()));
}

void MarketBoosters::OnCreated() {
    parentContent->DestroyChildrenNow();
    for (const auto& booster : GlobalData::Configurations->Boosters)
        Instantiate(itemTemplate, parentContent.Get()).Get<MarketCardItem>().Init(MarketOffers::OfferBooster(*booster));
}

}  // namespace Game
