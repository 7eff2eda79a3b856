#pragma once

#include <string>

#include "game/data/CarData.h"
#include "game/data/ConfigProgression.h"
#include "game/data/ConfigUpgrades.h"
#include "game/data/ProfileProgress.h"
#include "game/data/ResourceItem.h"

// Upgrade cards as the player sees them, and small look-ups. A card that the game no longer has keeps its level.
namespace Game::DataModelUtils {

// Every card ends at level 10, so one with fewer steps starts higher.
int GetLevel(const CarUpgradeCardsConfig& config);  // shown for a new card
int GetLevel(const CarCardDataBase& card);
Ptr<CarUpgradeCardsConfig> GetConfig(const CarCardDataBase& card);

int GetCardsNeed(const CarCardDataBase& card);  // duplicates for its next level; 0 at the highest

struct UpgradeReadiness {
    bool isNeedMoney = false;
    bool isNeedLvl = false;  // the player's level is too low
    bool isNeedCards = false;
    explicit operator bool() const { return !isNeedMoney && !isNeedLvl && !isNeedCards; }
};
UpgradeReadiness IsReadyToUpgrade(const CarCardDataBase& card);

std::string ToConfigId(CarParameterType type);  // as the card combos name it; "-" where none does
void AddOrUpdate(List<ResourceItem>& items, const ResourceItem& item);
Ptr<TimeTasksConfig> GetConfig(const TimeTasksData& timeTask);
Ptr<TimeSlotsTasksConfig> GetConfig(const TimeSlotsTasksData& timeSlotsTask);

}  // namespace Game::DataModelUtils
