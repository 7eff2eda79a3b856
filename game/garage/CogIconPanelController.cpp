#include "game/garage/CogIconPanelController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CogIconPanelContext, CogIcon, ClassIcon, Color1, Color2, ClassColor, Cog, Progress)
FIELDS(CogIconPanelController)

namespace Names = EventTypeConstants;

void CogIconPanelContext::ShowCog(const CarData& car) {
    const CarBadge badge(car);
    CogIcon = LoadPicture(badge.levelIcon);
    ClassIcon = LoadPicture(badge.classIcon);
    Color1 = badge.levelColor1;
    Color2 = badge.levelColor2;
    ClassColor = badge.rarityColor;
    Cog = std::to_string(badge.cog);
    Progress = badge.levelProgress;
}

void CogIconPanelController::UpdateContext() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    if (car) ContextOf<CogIconPanelContext>(Object())->ShowCog(*car);
}
void CogIconPanelController::OnEnabled() {
    for (auto* name : {Names::ACTIVE_CAR_MODEL_CHANGED, Names::CAR_TECH_UPDATED})
        Listen(EventManager::Instance(), name, &CogIconPanelController::UpdateContext);
    UpdateContext();
}

}  // namespace Game
