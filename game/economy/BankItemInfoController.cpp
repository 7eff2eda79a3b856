#include "game/economy/BankItemInfoController.h"

#include "game/data/GlobalData.h"
#include "game/economy/MarketController.h"
#include "game/frame/DataErrors.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(BankItemInfoController, PriceField, AmountField, LoadingField, buttonBuy)
HANDLERS(BankItemInfoController, OnPurchaseClick, OnInfoClick)
FIELDS(BankItemInfoMarketContext, Title, ButtonLable, IsOnSale)
FIELDS(BankItemInfoMarketController, itemsParent, prizeEntry, scroller)
HANDLERS(BankItemInfoMarketController, OnClickCloseFalse)

// ------------------------------------------------------------------------------------------------------------ tile

void BankItemInfoController::OnCreated() {
    bankButton = Find<BankItemButton>();
    config = ConfigurationsExtensions::GetBankItem(bankButton->productId);
    if (!config) {
        ShowDataError("error_config_not_found", bankButton->productId);
        return Object().SetActive(false);
    }
    if (!config->isActive) Object().SetActive(false);
    buttonBuy->SetInteractable(false);
    bankButton->productUpdated.push_back([this](const StoreProduct& product) { ShowProduct(product); });
    if (AmountField) AmountField->SetText(std::to_string(ConfigurationsUtils::ParseResource(config->mainPrize).Amount));
    if (PriceField) PriceField->SetText("");
    if (const StoreProduct* product = bankButton->GetProduct()) ShowProduct(*product);
}

void BankItemInfoController::ShowProduct(const StoreProduct& product) {
    if (PriceField) PriceField->SetText(product.price);
    buttonBuy->SetInteractable(true);
    if (LoadingField) LoadingField->SetActive(false);
}

void BankItemInfoController::OnPurchaseClick() {
    if (!IsLoadingVisible() || GlobalData::IsDebug) bankButton->PurchaseProduct();
}

Task<> BankItemInfoController::ShowInfo() {
    auto dialog = UiController::Instance()->ShowDialog<BankItemInfoMarketController>("BankItemInfoMarket");
    const StoreProduct* product = bankButton->GetProduct();
    dialog->Initialize(config, product ? product->price : "");
    co_await dialog->Wait();
    if (dialog->Result) bankButton->PurchaseProduct();
}

// ---------------------------------------------------------------------------------------------------------- dialog

void BankItemInfoMarketController::Initialize(const Ptr<BankConfig>& offer, const std::string& price) {
    auto context = ContextOf<BankItemInfoMarketContext>(Object());
    context->Title = LocalizationManager::Get(offer->id);
    context->ButtonLable = price;
    context->IsOnSale = !price.empty();
    List<ResourceItem> prizes;
    if (!offer->mainPrize.empty()) prizes.push_back(ConfigurationsUtils::ParseResource(offer->mainPrize));
    for (const std::string& other : offer->otherPrizes) prizes.push_back(ConfigurationsUtils::ParseResource(other));
    Show(prizes);
}

void BankItemInfoMarketController::Initialize(const ResourceItem& single) {
    auto context = ContextOf<BankItemInfoMarketContext>(Object());
    context->Title = LocalizationManager::Get("for_ads");
    context->ButtonLable = LocalizationManager::Get("watch_ad_reward_button");
    Show({single});
}

void BankItemInfoMarketController::Show(const List<ResourceItem>& prizes) {
    itemsParent->DestroyChildren();
    for (const ResourceItem& prize : prizes)
        Instantiate(prizeEntry, itemsParent.Get()).Get<ResourceContainer>().UpdateWith(prize);
    scroller->horizontal = false;
    StartTask(TimerScroller());
}

// The row slides in, which shows that it can be moved.
Task<> BankItemInfoMarketController::TimerScroller() {
    co_await Seconds(0.1f);
    scroller->horizontal = true;
    RectTransform& content = *scroller->Content();
    content.SetAnchoredPosition({128, content.AnchoredPosition().y});
}

}  // namespace Game
