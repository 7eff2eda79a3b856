#include "game/garage/CarInfoContext.h"

#include <algorithm>

#include "game/data/Rarity.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(CarInfoContext, Name, ClassText, ClassIcon, BrandIcon, RarityText, RarityColor, Stars, Power, Speed, Weight, Cog,
       CogProgress, CogProgressText)

void CarInfoContext::Show(const CarData& car) {
    constexpr float MetresPerSecond = 3.6f;  // in km/h
    auto figure = [&](const char* text, CarParameterType id, float unit = 1) {
        return LocalizationManager::Get(text, RoundToInt(CarDataExtensions::CalculateCarParamPlayer(car, id) * unit));
    };
    Ptr<CarClassConfig> kind = ConfigurationsExtensions::GetClassConfiguration(car);
    Name = LocalizationManager::Get(car.Model);
    ClassText = LocalizationManager::Get(kind->name);
    ClassIcon = "Sprites/" + kind->icon;
    BrandIcon = "Sprites/Brands/" + car.Model.substr(0, car.Model.find('_'));
    std::string rarity = Blueprints::RarityOf(ConfigurationsExtensions::GetStockConfiguration(car)->blueprintId);
    RarityText = rarity.empty() ? "" : LocalizationManager::Get(rarity);
    RarityColor = RarityUtils::GetRarityColor(rarity);
    Stars = car.Stars;
    Power = figure("car_power", CarParameterType::ENGINE_POWER);
    Speed = figure("car_speed", CarParameterType::SPEED_MAX, MetresPerSecond);
    Weight = figure("car_weight", CarParameterType::WEIGHT);
    int cog = CarDataExtensions::GetCog(car), most = std::max(1, CarDataExtensions::GetCogMax(car));
    Cog = std::to_string(cog);
    CogProgress = static_cast<float>(cog) / static_cast<float>(most);
    CogProgressText = std::to_string(cog * 100 / most) + "%";
}

}  // namespace Game
