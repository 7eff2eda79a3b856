#include "game/rules/DataModelUtils.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"

namespace Game::DataModelUtils {

constexpr int LevelMax = 10;

int GetLevel(const CarUpgradeCardsConfig& config) { return LevelMax - config.cardsPerLevel.Count(); }

int GetLevel(const CarCardDataBase& card) {
    Ptr<CarUpgradeCardsConfig> config = GetConfig(card);
    return config ? card.Level - 1 + GetLevel(*config) : card.Level;
}

Ptr<CarUpgradeCardsConfig> GetConfig(const CarCardDataBase& card) {
    return First(GlobalData::Configurations->CarUpgradeCards, [&](auto& entry) { return entry.id == card.Id; });
}

int GetCardsNeed(const CarCardDataBase& card) {
    Ptr<CarUpgradeCardsConfig> config = GetConfig(card);
    return config && card.Level <= config->cardsPerLevel.Count() ? config->cardsPerLevel[card.Level - 1] : 0;
}

UpgradeReadiness IsReadyToUpgrade(const CarCardDataBase& card) {
    Ptr<CarUpgradeCardsConfig> config = GetConfig(card);
    ProfileData& profile = Profile();
    UpgradeReadiness ready;
    if (!config) return {.isNeedCards = true};

    int need = GetCardsNeed(card);
    ready.isNeedCards = need <= 0 || profile.GetResource(card.Id) < need;

    ready.isNeedMoney = true;
    if (card.Level <= config->pricePerLevel.Count()) {
        ResourceItem price = ConfigurationsUtils::ParseResource(config->pricePerLevel[card.Level - 1]);
        ready.isNeedMoney = profile.GetResource(price.Id) < price.Amount;
    }

    int shown = GetLevel(card);
    ready.isNeedLvl = shown >= ConfigurationsExtensions::GetLevelCurrent(profile)->index &&
                      shown >= ConfigurationsExtensions::GetConstantInt("lockCardsUpgradeByUserXPlevel");
    return ready;
}

std::string ToConfigId(CarParameterType type) {
    switch (type) {
        case CarParameterType::ENGINE_POWER: return "enginePower";
        case CarParameterType::NITRO_POWER: return "nitroPower";
        case CarParameterType::GRIP: return "traction";
        case CarParameterType::GEARBOX: return "gearbox";
        case CarParameterType::SPEED_MAX: return "maxSpeed";
        default: return "-";
    }
}

void AddOrUpdate(List<ResourceItem>& items, const ResourceItem& item) {
    auto same = std::find_if(items.begin(), items.end(), [&](auto& entry) { return entry.Id == item.Id; });
    if (same == items.end())
        items.push_back(item);
    else
        same->Amount += item.Amount;
}

Ptr<TimeTasksConfig> GetConfig(const TimeTasksData& timeTask) {
    return First(GlobalData::Configurations->TimeTasks,
                 [&](auto& entry) { return entry.resource == timeTask.ResourceId; });
}

Ptr<TimeSlotsTasksConfig> GetConfig(const TimeSlotsTasksData& timeSlotsTask) {
    return First(GlobalData::Configurations->TimeSlotsTasks, [&](auto& entry) { return entry.id == timeSlotsTask.Id; });
}

}  // namespace Game::DataModelUtils
