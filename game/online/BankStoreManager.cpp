#include "game/online/BankStoreManager.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LogAppEvents.h"
#include "game/frame/Storage.h"
#include "game/online/BankItemButton.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

using Channel = ConsoleChannelType;

BankStoreManager& BankStoreManager::Only() {
    static BankStoreManager instance;
    return instance;
}
bool BankStoreManager::IsInstantiated() { return Only().store == OutsideServices::Store; }

BankStoreManager& BankStoreManager::Instance() {
    BankStoreManager& instance = Only();
    if (!IsInstantiated()) {  // the first call, or the store was put in place later
        instance.store = OutsideServices::Store;
        instance.products.clear();
        instance.isOpening = false;
        instance.Open();
    }
    return instance;
}

void BankStoreManager::Open() {
    if (isOpening || IsReady()) return;
    isOpening = true;
    auto answer = [this, asked = store](const List<StoreProduct>& offered, const std::string& reason) {
        if (asked != store) return;
        isOpening = false;
        products = offered;
        if (!IsReady()) return Console::Error("Purchasing failed to initialize. Reason: " + reason, Channel::Purchase);
        UpdateButtons();
    };
    store->Open(answer, [this](const StorePurchase& purchase, std::function<void()> delivered) {
        OnPurchaseSuccess(purchase, std::move(delivered));
    });
}

const StoreProduct* BankStoreManager::GetProduct(const std::string& productId) const {
    for (const StoreProduct& product : products)
        if (product.id == productId) return &product;
    return nullptr;
}

void BankStoreManager::InitiatePurchase(const std::string& productId, const std::string& from) {
    marketType = from;
    if (!IsReady())
        return Console::Error("Purchase failed because Purchasing was not initialized correctly", Channel::Purchase);
    store->Buy(productId, [productId](const std::string& reason) {
        Console::Warning("Purchase of " + productId + " failed: " + reason, Channel::Purchase);
    });
}

// The profile notes which purchases it holds, as claimed offers of their own: the store may tell one again.
static bool Note(const std::string& purchase) {
    if (purchase.empty()) return true;
    auto& offers = Profile().Bank.SpecialOffers;
    std::string id = "purchase:" + purchase;
    if (First(offers, [&](const BankSpecialOfferData& one) { return one.ItemId == id; })) return false;
    offers.push_back(New<BankSpecialOfferData>(BankSpecialOfferData{.ItemId = id, .IsClaimed = true}));
    return true;
}

// A product that this game doesn't know stays undelivered: a later version may know it.
void BankStoreManager::OnPurchaseSuccess(const StorePurchase& purchase, std::function<void()> delivered) {
    auto item = ConfigurationsExtensions::GetBankItem(purchase.productId);
    if (!item) return Console::Error("The bank doesn't know what was bought: " + purchase.productId, Channel::Purchase);
    if (Note(purchase.id)) {
        AddItem(*item);
        UpdateButtons(purchase.productId);
    }
    std::erase_if(deliveries, [](auto& one) { return one.Done(); });
    deliveries.push_back(Tasks::StartFree(Deliver(std::move(delivered))));
}

Task<> BankStoreManager::Deliver(std::function<void()> delivered) {
    if (co_await GlobalData::TrySaveProfileAsync()) delivered();
}

void BankStoreManager::AddButton(BankItemButton& button) { activeButtons.push_back(&button); }
void BankStoreManager::RemoveButton(BankItemButton& button) {
    std::erase_if(activeButtons, [&](auto& one) { return !one || one.Get() == &button; });
}

void BankStoreManager::UpdateButtons(const std::string& productId) {
    auto buttons = activeButtons;  // what they show may bring others
    for (auto& button : buttons)
        if (button && (productId.empty() || button->productId == productId)) button->UpdateInfo();
}

static void MarkClaimed(BankData& bank, const std::string& id) {
    auto offer = First(bank.SpecialOffers, [&](const BankSpecialOfferData& one) { return one.ItemId == id; });
    if (offer) {
        offer->IsClaimed = true;
        return EventManager::DispatchEvent(EventTypeConstants::SPECIAL_OFFER_UPDATED);
    }
    offer = New<BankSpecialOfferData>();
    offer->ItemId = id;
    offer->IsClaimed = true;
    bank.SpecialOffers.push_back(offer);
}

// Bought again while it lasts, the status ends so many days later.
static void ActivateSubscription(BankData& bank) {
    if (UserProfileExtensions::IsSubscriptionActive(User()))
        bank.SubscriptionActivated = bank.SubscriptionActivated + TimeSpan::FromDays(BankConfig::SUBSCRIPTION_DAYS);
    else
        bank.SubscriptionActivated = bank.SubscriptionClaimed = GameDateTime::UtcNow();
}

void BankStoreManager::AddItem(const BankConfig& item) {
    ProfileData& profile = Profile();
    List<ResourceItem> prizes;
    if (!item.mainPrize.empty()) ConfigurationsUtils::ParseResource(item.mainPrize, &prizes);
    for (const ResourceItem& prize : ConfigurationsUtils::ParseResources(item.otherPrizes)) prizes.push_back(prize);

    if (item.id == BankItemConstants::SUBSCRIPTION)
        ActivateSubscription(profile.Bank);
    else if (item.isOneTimeOffer)
        MarkClaimed(profile.Bank, item.id);
    UserProfileExtensions::AddResources(User(), prizes);
    ++profile.PurchasesAmount;
    SaveGame();

    LogAppParameters told{
        {"packagename", item.id}, {"id", item.id}, {"market_and_resource", marketType + "_" + item.id}};
    const StoreProduct* product = GetProduct(item.id);
    EventManager::DispatchEvent(
        LogAppPurchaseEvent(product ? product->amount : 0, product ? product->currency : "", told));
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::BankItemPurchase, told));
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::MarketBuy, told));
    if (Dialogs.ShowRewards) Dialogs.ShowRewards(prizes, "");
}

}  // namespace Game
