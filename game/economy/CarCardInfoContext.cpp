#include "game/economy/CarCardInfoContext.h"

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/MathUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(ParameterProgressItemContext, Parameter, MaxValue, Value, Progress, ProgressAdditional)
FIELDS(CarCardInfoContext, Items, ShowContent, CardTitle, Rarity, RarityColor, Exp, Price, PriceIcon, IsReadyToUpgrade,
       IsNotMaxLvl, NotEnoughtLvlToUpgrade, NotEnoughtCardsToUpgrade, NotEnoughMoneyToUpgrade, LevelNeeded, IsIdle,
       CanInstall, CanUninstall, PutBack, ByGarage, ByInventory)

ParameterProgressItemContext::ParameterProgressItemContext(const std::string& param, float maxValue, float currMult,
                                                           float nextMult, float lastMult) {
    auto rounded = [](float value) { return MathUtils::Round(value, 2); };
    float value = rounded(maxValue * currMult);
    Parameter = LocalizationManager::Get(param);
    MaxValue = maxValue;
    Progress = currMult / lastMult;
    ProgressAdditional = nextMult / lastMult;
    Value = nextMult > 0 ? Format("{0} <color=#88AE00>+{1}</color>", value, rounded(maxValue * nextMult - value))
                         : Format("{0}", value);
}

void CarCardInfoContext::Show(const CarCardData& card) {
    auto config = DataModelUtils::GetConfig(card);
    if (!config) return;
    auto ready = DataModelUtils::IsReadyToUpgrade(card);
    int level = card.Level, steps = config->cardsPerLevel.Count();
    CardTitle = LocalizationManager::Get(config->name);
    Rarity = LocalizationManager::Get(config->rarity);
    RarityColor = RarityUtils::GetRarityColor(config->rarity);
    IsNotMaxLvl = level <= steps;
    IsReadyToUpgrade = static_cast<bool>(ready);
    NotEnoughtLvlToUpgrade = IsNotMaxLvl && ready.isNeedLvl;
    NotEnoughtCardsToUpgrade = IsNotMaxLvl && ready.isNeedCards && !ready.isNeedLvl;
    NotEnoughMoneyToUpgrade = IsNotMaxLvl && ready.isNeedMoney && !ready.isNeedLvl && !ready.isNeedCards;
    auto wearsIt = [&](const CarData& car) { return Extensions::Contains(car.UpgradeCards, card.Id); };
    IsIdle = IsNotMaxLvl && !NotEnoughtCardsToUpgrade && !NotEnoughMoneyToUpgrade && !First(User().Cars, wearsIt);
    LevelNeeded = LocalizationManager::Get("level_needed", DataModelUtils::GetLevel(card) + 1);
    if (IsNotMaxLvl) {
        ResourceItem price = UpgradeRules::GetPrice(card);
        auto currency = ConfigurationsExtensions::GetConfiguration(price);
        Exp = LocalizationManager::Get("card_xp", config->xpPerLevel[level - 1]);
        Price = std::to_string(price.Amount);
        PriceIcon = currency ? LoadPicture(currency->imageType) : nullptr;
    } else
        Exp = "";

    struct Row {
        const char* key;
        float value;
    };
    const CarUpgradeCardsConfig& c = *config;
    Items.Clear();
    for (auto& [key, value] :
         {Row{"card_power", static_cast<float>(c.power)}, Row{"card_nitro_power", static_cast<float>(c.nitroPower)},
          Row{"card_weight", static_cast<float>(c.weight)}, Row{"card_grip", c.grip},
          Row{"card_gearbox", c.gearboxTime}, Row{"card_control", c.control},
          Row{"card_max_speed", static_cast<float>(c.maxSpeed)}, Row{"card_max_nitro_time", c.maxNitroTime},
          Row{"card_nitro_restore", c.nitroRestoreSpeed}, Row{"card_collision", c.collision}})
        if (value > 0)
            Items.Add(New<ParameterProgressItemContext>(key, value, c.multPerLevel[level - 1],
                                                        ready ? c.multPerLevel[level] : 0, c.multPerLevel.back()));
}

}  // namespace Game
