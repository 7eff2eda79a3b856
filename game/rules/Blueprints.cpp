#include "game/rules/Blueprints.h"

#include "game/data/Rarity.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"

namespace Game::Blueprints {

std::string RarityOf(const std::string& id) {
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 0));
    return resource ? resource->rarity : "";
}

ResourceItem GetPrice(const std::string& id) {
    using namespace ResourceIdConstants;
    const std::string rarity = RarityOf(id);
    const char* card = CARD_BLUEPRINT_COMMON;
    if (rarity == RarityConstants::RARE) card = CARD_BLUEPRINT_RARE;
    if (rarity == RarityConstants::EPIC) card = CARD_BLUEPRINT_EPIC;
    if (rarity == RarityConstants::LEGEND || rarity == RarityConstants::LEGENDARY) card = CARD_BLUEPRINT_LEGEND;
    return ConfigurationsUtils::ParseResource(ConfigurationsExtensions::GetConfiguration(ResourceItem(card, 1))->price);
}

}  // namespace Game::Blueprints
