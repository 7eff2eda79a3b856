#pragma once

#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"
#include "game/data/ResourceItem.h"

// What the market sells beside the offers of the day, and the gifts of the bank.
namespace Game::MarketOffers {

inline constexpr int SilverPacks = 3;
ResourceItem GetSilverPack(int index);  // how much silver
int GetSilverPackPrice(int index);      // gold

Ptr<MarketItem> OfferSilver(int index);
Ptr<MarketItem> OfferBooster(const BoosterConfig& booster);
Ptr<MarketItem> OfferNewCar(const std::string& blueprintId);  // one blueprint, 40 % off

Ptr<BankConfig> FindGoldPack(int need);  // the first one that gives more; none when none does

// The starter packs that the player can still buy, of the highest league first.
List<Ptr<BankSpecialOfferData>> GetStarterPacks();

bool BuyCrate(const Ptr<LeagueCratesConfig>& crate);  // for gold, opened at once

// The free crate of the day.
TimeSpan GetFreeCrateTimer();  // below zero when it can be opened
bool IsFreeCrateDue();
std::string GetFreeCrateText();
bool OpenFreeCrate();  // the next one comes a full period later; false when it isn't due

// Members get something every day.
bool CanClaimSubscriptionReward();
List<ResourceItem> GetSubscriptionReward();
bool ClaimSubscriptionReward();  // false, with nothing changed, when it isn't due

// Gold for videos, a few times a day.
ResourceItem GetVideoReward();
bool IsVideoRewardLeft();
void ClaimVideoReward();

}  // namespace Game::MarketOffers
