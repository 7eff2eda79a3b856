#include "game/garage/CarInfoContext.h"

#include <algorithm>

#include "game/frame/LocalizationManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/UpgradeRules.h"

namespace Game {

FIELDS(CarInfoContext, Name, ClassText, ClassIcon, BrandIcon, RarityText, BlueprintIcon, RarityColor, Stars,
       HasNextStar, Power, Speed, Weight, Cog, CogProgress, CogProgressText, LevelIcon, LevelColor, LevelProgress)

Ptr<CarInfoContext> CarInfoContext::Of(const CarData& car) {
    constexpr float MetresPerSecond = 3.6f;  // in km/h
    auto figure = [&](const char* text, CarParameterType id, float unit = 1) {
        return LocalizationManager::Get(text, RoundToInt(CarDataExtensions::CalculateCarParamPlayer(car, id) * unit));
    };
    const CarBadge badge(car);
    auto info = New<CarInfoContext>();
    info->Name = LocalizationManager::Get(car.Model);
    info->ClassText = LocalizationManager::Get(badge.className);
    info->ClassIcon = "Sprites/" + badge.classIcon;
    info->BrandIcon = "Sprites/Brands/" + car.Model.substr(0, car.Model.find('_'));
    info->RarityText = badge.rarity.empty() ? "" : LocalizationManager::Get(badge.rarity);
    info->BlueprintIcon = "Sprites/" + badge.blueprintIcon;
    info->RarityColor = badge.rarityColor;
    info->Stars = car.Stars;
    info->HasNextStar = UpgradeRules::GetNextStar(car).has_value();
    info->Power = figure("car_power", CarParameterType::ENGINE_POWER);
    info->Speed = figure("car_speed", CarParameterType::SPEED_MAX, MetresPerSecond);
    info->Weight = figure("car_weight", CarParameterType::WEIGHT);
    int most = std::max(1, CarDataExtensions::GetCogMax(car));
    info->Cog = std::to_string(badge.cog);
    info->CogProgress = static_cast<float>(badge.cog) / static_cast<float>(most);
    info->CogProgressText = std::to_string(RoundToInt(info->CogProgress * 100)) + "%";
    info->LevelIcon = "Sprites/" + badge.levelIcon;
    info->LevelColor = badge.levelColor1;
    info->LevelProgress = badge.levelProgress;
    return info;
}

}  // namespace Game
