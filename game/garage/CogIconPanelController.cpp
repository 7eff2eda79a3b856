#include "game/garage/CogIconPanelController.h"

#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CogIconPanelContext, CogIcon, ClassIcon, Color1, Color2, ClassColor, Cog, Progress)
FIELDS(CogIconPanelController)

namespace Names = EventTypeConstants;

void CogIconPanelContext::ShowCog(const CarData& car) {
    int cog = CarDataExtensions::GetCog(car);
    auto level = ProgressionRules::GetTechLevelConfig(cog);
    if (!level) return;
    auto config = ConfigurationsExtensions::GetStockConfiguration(car);
    auto blueprint = ConfigurationsExtensions::GetConfiguration(ResourceItem(config->blueprintId, 1));
    CogIcon = LoadPicture(level->cogImg);
    ClassIcon = LoadPicture(ConfigurationsExtensions::GetClassConfiguration(*config)->icon);
    Color1 = ParseColor("#" + level->color1);
    Color2 = ParseColor("#" + level->color2);
    ClassColor = RarityUtils::GetRarityColor(blueprint->rarity);
    Cog = std::to_string(cog);
    Progress = ProgressionRules::GetTechLevelProgress(cog);
}

void CogIconPanelController::UpdateContext() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (car) ContextOf<CogIconPanelContext>(Object())->ShowCog(*car);
}
void CogIconPanelController::OnEnabled() {
    for (auto* name : {Names::ACTIVE_CAR_MODEL_CHANGED, Names::CAR_TECH_UPDATED})
        EventManager::AddEventListener(name, {this, &CogIconPanelController::UpdateContext});
    UpdateContext();
}
void CogIconPanelController::OnDisabled() {
    for (auto* name : {Names::ACTIVE_CAR_MODEL_CHANGED, Names::CAR_TECH_UPDATED})
        EventManager::RemoveEventListener(name, {this, &CogIconPanelController::UpdateContext});
}

}  // namespace Game
