#include "game/economy/MarketConfirmController.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/CrateInfoContext.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MarketConfirmController, headerText, amountText, boosterDesc, crateSilverText, crateTotalText, stateText,
       freeButtonActive, freeButtonNotActive, buyButtonActive, buyButtonNotActive, amountGo, cardGo, blueprintGo,
       cardUnknownGo, boosterGo, crateGo, crateCardsParent, crateCard, cardObject, priceIcon, priceDiscountText,
       priceFullText)
HANDLERS(MarketConfirmController, BuyHandler)

Hold<MarketConfirmController> MarketConfirmController::Open(const Ptr<MarketItem>& offer) {
    auto dialog = UiController::Instance()->ShowDialog<MarketConfirmController>("MarketConfirmation");
    dialog->Initialize(offer);
    return dialog;
}

void MarketConfirmController::Initialize(const Ptr<MarketItem>& offer) {
    using namespace ResourceTypeConstants;
    item = offer;
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->ResourceId, 1));
    ShowButton(*resource);
    const std::pair<Ref<SceneObject>, const char*> panels[] = {{cardGo, UPGRADE_CARD},
                                                               {blueprintGo, BLUEPRINT},
                                                               {cardUnknownGo, CARD},
                                                               {boosterGo, BOOSTER},
                                                               {crateGo, CRATE}};
    for (auto& [panel, type] : panels) panel->SetActive(resource->type == type);
    ShowPrice();
    cardObject->UpdateWith(resource);
    amountGo->SetActive(resource->type != BOOSTER && resource->type != CRATE);
    if (resource->type == BOOSTER) ShowBooster();
    if (resource->type == CRATE) ShowCrate();
    headerText->SetText(CardUtils::GetTitlecard(*resource));
    amountText->SetText("x" + std::to_string(item->ResourceAmount));
}

// An alert above this dialog may have sold what was missing.
void MarketConfirmController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &MarketConfirmController::OnResourcesChanged);
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &MarketConfirmController::UpdateLeague);
}
void MarketConfirmController::OnResourcesChanged() {
    if (item) ShowButton(*ConfigurationsExtensions::GetConfiguration(ResourceItem(item->ResourceId, 1)));
}

// A new season may bring the player into a lower league, whose crate he would get.
void MarketConfirmController::UpdateLeague() {
    CancelInvoke();
    if (item) Initialize(item);
}

void MarketConfirmController::ShowButton(const ResourceConfig& resource) {
    int price = item->PriceFinal();
    bool isEnough = UserProfileExtensions::IsEnoughResources(User(), {item->PriceId, price});
    bool isRunning =
        resource.type == ResourceTypeConstants::BOOSTER && BoostersUtils::CheckActiveBooster(item->ResourceId);
    bool isUseless = LeagueMarket::IsEnough(item->ResourceId, Profile().GetResource(item->ResourceId));
    bool isOnSale = !item->IsSold && !isRunning && !isUseless;
    const Ref<Button>& shown = price == 0             ? isOnSale ? freeButtonActive : freeButtonNotActive
                               : isOnSale && isEnough ? buyButtonActive
                                                      : buyButtonNotActive;
    for (auto& button : {freeButtonActive, freeButtonNotActive, buyButtonActive, buyButtonNotActive})
        button->Object().SetActive(button == shown);
    buyButtonNotActive->SetInteractable(isOnSale);
    const char* state = isRunning      ? "market_running"
                        : item->IsSold ? "market_sold"
                        : isUseless    ? "market_enough"
                        : isEnough     ? ""
                                       : "market_short";
    stateText->SetText(LocalizationManager::Get(state));
}

void MarketConfirmController::ShowPrice() {
    int price = item->PriceFinal();
    bool isReduced = price > 0 && price != item->PriceAmount;
    auto currency = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->PriceId, price));
    for (auto& icon : priceIcon) icon->SetSprite(LoadPicture(currency->imageType));
    for (auto& label : priceDiscountText) label->SetText(ConfigurationsExtensions::GetAmount(price));
    for (auto& label : priceFullText) {
        label->SetText(ConfigurationsExtensions::GetAmount(item->PriceAmount));
        label->Object().SetActive(isReduced);
    }
}

void MarketConfirmController::ShowBooster() {
    auto booster = ConfigurationsExtensions::GetBooster(item->ResourceId);
    if (booster) boosterDesc->SetText(LocalizationManager::Get(booster->desc, booster->value, booster->valueToDay));
}

void MarketConfirmController::ShowCrate() {
    auto inside = New<CrateInfoContext>();
    inside->ShowCrate(*CratesUtils::GetMarketCrate(item->ResourceId));
    crateSilverText->SetText(std::to_string(inside->Silver));
    crateCardsParent->DestroyChildrenNow();
    for (auto& row : inside->Items) Instantiate(crateCard, crateCardsParent.Get(), row);
    ShowTotal();
    InvokeRepeating(&MarketConfirmController::ShowTotal, 1, 1);
}

void MarketConfirmController::ShowTotal() {
    auto crate = CratesUtils::GetMarketCrate(item->ResourceId);
    crateTotalText->SetText(std::to_string(CratesUtils::GetCardsTotal(*crate)));
}

void MarketConfirmController::BuyHandler() {
    if (!LeagueMarket::TryBuy(*item)) return;
    if (item->PriceFinal() > 0) {
        auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(item->ResourceId, 1));
        std::string what = item->ResourceId;
        if (item->MarketType == "silver") what = std::to_string(item->ResourceAmount);
        if (item->MarketType == "cards" && resource->type == ResourceTypeConstants::CRATE)
            what = CratesUtils::GetMarketCrate(what)->id;
        EventManager::DispatchEvent(
            LogAppBasicEvent(LogAppEventType::MarketBuy, {{"market_and_resource", item->MarketType + "_" + what}}));
    }
    Close(true);
}

}  // namespace Game
