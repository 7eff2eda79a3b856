#include "game/economy/MarketNewCar.h"

#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/economy/MarketConfirmController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/MarketOffers.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(MarketNewCar, image, priceImage, carClass, priceText, priceOldText, timerText, bodyText, rarityText, soldOut,
       buy, newMarker)
HANDLERS(MarketNewCar, OnBuyHandler)

void MarketNewCar::OnCreated() { Show(); }

void MarketNewCar::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::MARKET_REFRESHED, &MarketNewCar::Show);
    InvokeRepeating(&MarketNewCar::UpdateTimer, 0, 1);
}
void MarketNewCar::OnDisabled() { CancelInvoke(); }

void MarketNewCar::Show() {
    const std::string& id = Profile().LeagueMarket.NewCarBlueprintId;
    Object().SetActive(!id.empty());  // a refresh may find no car left
    if (id.empty()) return;
    Ptr<MarketItem> offer = MarketOffers::OfferNewCar(id);
    auto currency = ConfigurationsExtensions::GetConfiguration(ResourceItem(offer->PriceId, 1));
    auto blueprint = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1));
    priceText->SetText(std::to_string(offer->PriceFinal()));
    priceOldText->SetText(std::to_string(offer->PriceAmount));
    priceImage->SetSprite(LoadPicture(currency->imageType));
    image->SetSprite(LoadPicture(blueprint->image));
    Color colour = RarityUtils::GetRarityColor(blueprint->rarity);
    bodyText->SetText(LocalizationManager::Get(id));
    rarityText->SetText(LocalizationManager::Get(blueprint->rarity));
    auto car = ConfigurationsExtensions::GetCarOfBlueprint(id);
    auto classConfig = car ? ConfigurationsExtensions::GetClassConfiguration(*car) : Ptr<CarClassConfig>();
    carClass->SetSprite(LoadPicture(classConfig ? classConfig->icon : ""));
    bodyText->SetColour(colour);
    rarityText->SetColour(colour);
    carClass->SetColour(colour);
    newMarker->SetActive(!Profile().LeagueMarket.IsUpdatedChecked);
    ShowSold();
}

void MarketNewCar::ShowSold() {
    bool isSold = LeagueMarket::IsNewCarSold();
    soldOut->SetActive(isSold);
    buy->SetActive(!isSold);
}

void MarketNewCar::UpdateTimer() {
    timerText->SetText(
        LocalizationManager::Get("refresh_in", TimeUtils::ToTimerString(GameDateTime::GetNextDayResetTimer())));
}

Task<> MarketNewCar::OnBuyHandler() {
    Ptr<MarketItem> offer = MarketOffers::OfferNewCar(Profile().LeagueMarket.NewCarBlueprintId);
    offer->IsSold = LeagueMarket::IsNewCarSold();
    Hold<MarketConfirmController> dialog = MarketConfirmController::Open(offer);
    co_await dialog->Wait();
    ShowSold();
}

}  // namespace Game
