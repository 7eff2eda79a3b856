#include "game/garage/CarContext.h"

#include "game/data/CarDataExtensions.h"
#include "game/data/CarUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/ProgressionRules.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(CarContext, IsClaimed, Title, Cog, Image, ClassIcon, Locked, IsSelected)
HANDLERS(CarContext, OnClick)

void CarContext::UpdateProperties() {
    car = First(GlobalData::UserProfile->Cars, [this](const CarData& own) { return own.Model == Source->id; });
    IsClaimed = car != nullptr;
    Title = LocalizationManager::Get(Source->id);
    Cog = CarDataExtensions::GetCog(car);
    Image = car ? CarUtils::GetCarRender(car) : ResourcesManager::Load<Texture>("Sprites/CarLocked/{0}", Source->id);
    if (car)
        ClassIcon = ResourcesManager::Load<Sprite>("Sprites/{0}",
                                                   ConfigurationsExtensions::GetTechLevelConfig(*car, Cog)->cogImg);
}

void CarContext::OnClick() {
    if (CarSelected) CarSelected(*this);
}

}  // namespace Game
