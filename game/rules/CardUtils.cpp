#include "game/rules/CardUtils.h"

#include <algorithm>

#include "game/data/ResourceItem.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/DataModelUtils.h"

namespace Game::CardUtils {

Ptr<CarCardData> GetCard(const std::string& id) {
    return First(Profile().CarUpgradeCards, [&](auto& card) { return card.Id == id; });
}

std::string GetTitlecard(const ResourceConfig& config, int amount) {
    bool isPart = config.type == ResourceTypeConstants::UPGRADE_CARD;
    auto card = isPart ? DataModelUtils::GetConfig(CarCardDataBase{.Id = config.id}) : nullptr;
    const std::string& name = card ? card->name : config.id;
    return amount > 0 ? LocalizationManager::GetFor(amount, name) : LocalizationManager::Get(name);
}

int GetCardMetaLevel(const std::string& cardID, int visualLevel) {
    CarCardDataBase card;
    card.Id = cardID;
    int first = DataModelUtils::GetLevel(card);  // what players see on a new card
    return std::max(1, visualLevel - first + 1);
}

}  // namespace Game::CardUtils
