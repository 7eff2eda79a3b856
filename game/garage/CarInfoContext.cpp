#include "game/garage/CarInfoContext.h"

#include <algorithm>

#include "game/frame/LocalizationManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/CarDataExtensions.h"

namespace Game {

FIELDS(CarInfoContext, Name, ClassText, ClassIcon, BrandIcon, RarityText, RarityColor, Stars, Power, Speed, Weight, Cog,
       CogProgress, CogProgressText)

void CarInfoContext::Show(const CarData& car) {
    constexpr float MetresPerSecond = 3.6f;  // in km/h
    auto figure = [&](const char* text, CarParameterType id, float unit = 1) {
        return LocalizationManager::Get(text, RoundToInt(CarDataExtensions::CalculateCarParamPlayer(car, id) * unit));
    };
    const CarBadge badge(car);
    Name = LocalizationManager::Get(car.Model);
    ClassText = LocalizationManager::Get(badge.className);
    ClassIcon = "Sprites/" + badge.classIcon;
    BrandIcon = "Sprites/Brands/" + car.Model.substr(0, car.Model.find('_'));
    RarityText = badge.rarity.empty() ? "" : LocalizationManager::Get(badge.rarity);
    RarityColor = badge.rarityColor;
    Stars = car.Stars;
    Power = figure("car_power", CarParameterType::ENGINE_POWER);
    Speed = figure("car_speed", CarParameterType::SPEED_MAX, MetresPerSecond);
    Weight = figure("car_weight", CarParameterType::WEIGHT);
    int most = std::max(1, CarDataExtensions::GetCogMax(car));
    Cog = std::to_string(badge.cog);
    CogProgress = static_cast<float>(badge.cog) / static_cast<float>(most);
    CogProgressText = std::to_string(badge.cog * 100 / most) + "%";
}

}  // namespace Game
