#include "game/rules/CarBadge.h"

#include "game/data/Rarity.h"
#include "game/frame/ColorUtils.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ProgressionRules.h"

namespace Game {

CarBadge::CarBadge(const CarData& car) : CarBadge(car, CarDataExtensions::GetCog(car)) {}
CarBadge::CarBadge(const CarData& car, int cog)
    : CarBadge(*ConfigurationsExtensions::GetStockConfiguration(car), cog) {}

CarBadge::CarBadge(const CarConfig& car, int cog)
    : cog(cog), levelProgress(ProgressionRules::GetTechLevelProgress(cog)) {
    if (auto kind = ConfigurationsExtensions::GetClassConfiguration(car)) {
        className = kind->name;
        classIcon = kind->icon;
    }
    if (auto blueprint = ConfigurationsExtensions::GetConfiguration(ResourceItem(car.blueprintId, 1))) {
        rarity = blueprint->rarity;
        rarityBackground = blueprint->imageBackground;
        blueprintIcon = blueprint->image;
    }
    rarityColor = RarityUtils::GetRarityColor(rarity);
    if (auto level = ProgressionRules::GetTechLevelConfig(cog)) {
        levelIcon = level->cogImg;
        levelColor1 = ColorUtils::HexToColorRGB(level->color1);
        levelColor2 = ColorUtils::HexToColorRGB(level->color2);
    }
}

}  // namespace Game
