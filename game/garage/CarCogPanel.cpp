#include "game/garage/CarCogPanel.h"

#include "engine/core/Format.h"
#include "game/rules/CarBadge.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CarCogPanelContext, CarClassIcon, CarClassColor, Stars, Cog, CogChange, IsCompared, CogColor)
FIELDS(CarCogPanel, colorPositive, colorNegative)

void CarCogPanel::UpdateContext(const CarData& carDataNew, const CarData* carDataOriginal, int maxCog) {
    auto context = ContextOf<CarCogPanelContext>(Object());
    auto config = ConfigurationsExtensions::GetStockConfiguration(carDataNew);
    auto rate = [&](const CarData& car) {
        return CarDataExtensions::CalculateCogPlayer(*config, car.Stars, car.UpgradeCards);
    };
    int cog = rate(carDataNew), change = carDataOriginal ? cog - rate(*carDataOriginal) : 0;
    const CarBadge badge(*config, cog);
    context->CarClassIcon = LoadPicture(badge.classIcon);
    context->CarClassColor = badge.rarityColor;
    context->Stars = carDataNew.Stars;
    context->Cog = cog;
    context->IsCompared = carDataOriginal && carDataOriginal != &carDataNew;
    context->CogChange = change == 0 ? "" : Format("{0:+}", change);
    bool isTooHigh = maxCog > 0 && cog > maxCog;
    context->CogColor = change < 0 || isTooHigh ? colorNegative : change > 0 ? colorPositive : Color(1, 1, 1);
}

}  // namespace Game
