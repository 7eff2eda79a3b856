#include "game/data/ConfigUpgrades.h"

namespace Game {

FIELDS(CarUpgradeConfig, stage, powerOnStage, item1, item2, item3, item4, item5, item6)
FIELDS(CarUpgradeStagesConfig, stage, amount, carId, item1, item2, item3, item4, item5, item6)
FIELDS(CarUpgradeCardsConfig, id, brand, type, rarity, cardsPerLevel, multPerLevel, pricePerLevel, xpPerLevel, power,
       nitroPower, weight, maxSpeed, grip, gearboxTime, control, maxNitroTime, nitroRestoreSpeed, collision, name,
       imgObject, imgBrand, imgFeature)
FIELDS(CarUpgradeComboConfig, model, stars, effect, parameters, combo)
FIELDS(BrandsConfig, id, imgBrand, sortIndex)

float CarUpgradeConfig::GetParameter(int itemIndex, int paramIndex) const {
    const List<float>* items[] = {&item1, &item2, &item3, &item4, &item5, &item6};
    return (*items[itemIndex >= 0 && itemIndex < 5 ? itemIndex : 5])[paramIndex];
}

List<std::string> CarUpgradeStagesConfig::GetItems() const {
    List<std::string> items{item1, item2, item3, item4, item5, item6};
    if (amount < 0 || amount > items.Count()) ThrowIndex(amount, items.size());
    items.resize(amount);
    return items;
}

static constexpr const char* slotTypes[] = {"engine", "nitro", "gearbox", "tyre", "steering", "special"};

int CarUpgradeCardsConfig::GetSlotIndex(const std::string& cardType) {
    for (int i = 0; i < 6; ++i)
        if (cardType == slotTypes[i]) return i;
    return 0;
}

std::string CarUpgradeCardsConfig::GetSlotType(int index) { return index >= 0 && index < 6 ? slotTypes[index] : ""; }

}  // namespace Game
