#include "game/rules/MarketOffers.h"

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/Blueprints.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::MarketOffers {

using namespace ResourceIdConstants;
using ConfigurationsExtensions::GetConstantInt;

namespace {

constexpr int GoldPacks = 6;
constexpr int VideosADay = 3;
constexpr float NewCarDiscount = 0.4f;

int PackPart(int index, int part) {
    auto parts = ConfigurationsExtensions::GetConstantArray("silver_for_gold" + std::to_string(index + 1));
    return ParseInt(parts[part]);
}

Ptr<MarketItem> Offer(const char* market, const ResourceItem& goods, const ResourceItem& price, float discount = 0) {
    return New<MarketItem>(MarketItem{.MarketType = market,
                                      .ResourceId = goods.Id,
                                      .ResourceAmount = goods.Amount,
                                      .PriceId = price.Id,
                                      .PriceAmount = price.Amount,
                                      .PriceDiscount = discount});
}

ResourceItem PriceOf(const std::string& resource) {
    return ConfigurationsUtils::ParseResource(
        ConfigurationsExtensions::GetConfiguration(ResourceItem(resource, 1))->price);
}

}  // namespace

ResourceItem GetSilverPack(int index) { return {SILVER, PackPart(index, 0)}; }
int GetSilverPackPrice(int index) { return PackPart(index, 1); }

Ptr<MarketItem> OfferSilver(int index) {
    return Offer("silver", GetSilverPack(index), {GOLD, GetSilverPackPrice(index)});
}

Ptr<MarketItem> OfferBooster(const BoosterConfig& booster) {
    return Offer("boosters", {booster.id, 1}, PriceOf(booster.id));
}

Ptr<MarketItem> OfferNewCar(const std::string& blueprintId) {
    return Offer(LeagueMarket::NewCarOffer, {blueprintId, 1}, Blueprints::GetPrice(blueprintId), NewCarDiscount);
}

Ptr<BankConfig> FindGoldPack(int need) {
    for (int i = 1; i <= GoldPacks; ++i) {
        auto pack = ConfigurationsExtensions::GetBankItem("bankitem_gold_" + std::to_string(i));
        if (pack && ConfigurationsUtils::ParseResource(pack->mainPrize).Amount > need) return pack;
    }
    return {};
}

List<Ptr<BankSpecialOfferData>> GetStarterPacks() {
    using namespace BankItemConstants;
    List<Ptr<BankSpecialOfferData>> packs;
    DateTime now = GameDateTime::UtcNow();
    for (const char* id : {STARTER_PACK_5, STARTER_PACK_4, STARTER_PACK_3}) {
        auto offer = First(Profile().Bank.SpecialOffers,
                           [&](auto& one) { return one.ItemId == id && one.Expires > now && !one.IsClaimed; });
        if (offer) packs.push_back(offer);
    }
    return packs;
}

// ---------------------------------------------------------------------------------------------------------- crates

bool BuyCrate(const Ptr<LeagueCratesConfig>& crate) { return Goods(crate).Sell({{GOLD, crate->price}}); }

TimeSpan GetFreeCrateTimer() {
    return Profile().LeagueCrateDailyLastTimeOpen + TimeSpan::FromHours(GetConstantInt("free_daily_crate_time")) -
           GameDateTime::UtcNow();
}
bool IsFreeCrateDue() { return GetFreeCrateTimer() < TimeSpan(); }

std::string GetFreeCrateText() {
    return IsFreeCrateDue() ? LocalizationManager::Get("free_open")
                            : LocalizationManager::Get("free_in", TimeUtils::ToLowString(GetFreeCrateTimer()));
}

bool OpenFreeCrate() {
    if (!IsFreeCrateDue()) return false;
    Goods crate(CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::DAILY));
    return crate.Give([] { Profile().LeagueCrateDailyLastTimeOpen = GameDateTime::UtcNow(); });
}

// ----------------------------------------------------------------------------------------------------------- gifts

bool CanClaimSubscriptionReward() {
    return UserProfileExtensions::IsSubscriptionActive(User()) &&
           Profile().Bank.SubscriptionClaimed < GameDateTime::GetLastDayResetTime();
}

List<ResourceItem> GetSubscriptionReward() {
    auto offer = ConfigurationsExtensions::GetBankItem(BankItemConstants::SUBSCRIPTION);
    return offer ? ConfigurationsUtils::ParseResources(offer->otherPrizes) : List<ResourceItem>();
}

bool ClaimSubscriptionReward() {
    if (!CanClaimSubscriptionReward()) return false;
    Profile().Bank.SubscriptionClaimed = GameDateTime::UtcNow();
    UserProfileExtensions::AddResources(User(), GetSubscriptionReward());
    SaveGame();
    return true;
}

ResourceItem GetVideoReward() { return {GOLD, GetConstantInt("rewardForAd")}; }
bool IsVideoRewardLeft() { return Profile().RewardedAdsTimesDay < VideosADay; }

void ClaimVideoReward() {
    ++Profile().RewardedAdsTimesDay;
    UserProfileExtensions::AddResource(User(), GetVideoReward());
    SaveGame();
}

}  // namespace Game::MarketOffers
