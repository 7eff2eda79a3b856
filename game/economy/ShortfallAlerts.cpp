#include "game/economy/ShortfallAlerts.h"

#include <cmath>

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(GoldAlertController, Amount, HintText, BuyText, bankItem)
HANDLERS(GoldAlertController, OnNextBtnHandler)
FIELDS(ExchangeAlertController, AmountText, BuyText, buy)
HANDLERS(ExchangeAlertController, OnNextBtnHandler)
FIELDS(SilverAlertController)
HANDLERS(SilverAlertController, OnClickGoToMarket)
FIELDS(LuckyChipsAlertController)

using ResourceIdConstants::GOLD;

static std::string Coloured(const std::string& resource, int amount) {
    return ConfigurationsExtensions::GetColorAmount(
        *ConfigurationsExtensions::GetConfiguration(ResourceItem(resource, amount)), amount);
}

void GoldAlertController::Initialize(int need) {
    Amount->SetText(Coloured(GOLD, need));
    if (auto pack = MarketOffers::FindGoldPack(need)) bankItem->productId = pack->id;
    bankItem->productUpdated = {[this](const StoreProduct& product) { ShowPack(product); }};
    bankItem->UpdateInfo();
}

void GoldAlertController::ShowPack(const StoreProduct& product) {
    int gold = ConfigurationsUtils::ParseResource(ConfigurationsExtensions::GetBankItem(product.id)->mainPrize).Amount;
    HintText->SetText(LocalizationManager::Get("alert_gold_pack", LocalizationManager::Get(product.id), gold));
    BuyText->SetText(product.price);
}

void GoldAlertController::OnNextBtnHandler() {
    Close(true);
    if (bankItem->GetProduct()) bankItem->PurchaseProduct();
}

void ExchangeAlertController::Offer(const std::string& id, int missing, int gold) {
    resource = id;
    amount = missing;
    fullPrice = gold;
    AmountText->SetText(Coloured(resource, amount));
    BuyText->SetText(std::to_string(fullPrice));
    ShowButton();
}

void ExchangeAlertController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &ExchangeAlertController::ShowButton);
}

void ExchangeAlertController::ShowButton() {
    buy->SetCanPay(UserProfileExtensions::IsEnoughResources(User(), ResourceItem(GOLD, fullPrice)));
}

void ExchangeAlertController::OnNextBtnHandler() {
    if (!IsOpened()) return;  // two fingers buy once
    if (Goods(ResourceItem(resource, amount)).Sell({{GOLD, fullPrice}})) Close(false);
}

void SilverAlertController::SetAmount(int amount) {
    auto silverForGold = static_cast<float>(ConfigurationsExtensions::GetConstantInt("goldForSilver"));
    Offer(ResourceIdConstants::SILVER, amount, static_cast<int>(std::ceil(static_cast<float>(amount) / silverForGold)));
}

void SilverAlertController::OnClickGoToMarket() {
    Close(true);
    MarketController::Open(MarketControllerTab::ConvertGold);
}

void LuckyChipsAlertController::Initialize(int needChips) {
    constexpr int Usual = 10;
    auto chip = ConfigurationsExtensions::GetConfiguration(ResourceItem(ResourceIdConstants::LUCKY_CHIP, 1));
    int price = chip->price.empty() ? Usual : ConfigurationsUtils::ParseResource(chip->price).Amount;
    Offer(ResourceIdConstants::LUCKY_CHIP, needChips, needChips * price);
}

}  // namespace Game
