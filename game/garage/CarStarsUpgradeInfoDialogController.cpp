#include "game/garage/CarStarsUpgradeInfoDialogController.h"

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarLevelUpScreenController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SoundControllers.h"

namespace Game {

FIELDS(CarStarsUpgradeInfoDialogContext, CanUpgrade, IsNotMaxStars, Description, CarName)
FIELDS(CarStarsUpgradeInfoDialogController, blueprintObject)
HANDLERS(CarStarsUpgradeInfoDialogController, OnClickUpgrade)

void CarStarsUpgradeInfoDialogController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &CarStarsUpgradeInfoDialogController::Refresh);
}

void CarStarsUpgradeInfoDialogController::Initialize(const std::string& carModel) {
    context = ContextOf<CarStarsUpgradeInfoDialogContext>(Object());
    data = carModel.empty() ? UserProfileExtensions::GetActiveCar(User())
                            : UserProfileExtensions::GetCar(User(), carModel);
    Refresh();
}

void CarStarsUpgradeInfoDialogController::Refresh() {
    if (!data) return;
    std::string blueprint = ConfigurationsExtensions::GetStockConfiguration(*data)->blueprintId;
    blueprintObject->UpdateWith(ConfigurationsExtensions::GetConfiguration(ResourceItem(blueprint, 1)));
    context->CarName = LocalizationManager::Get(data->Model);
    auto step = UpgradeRules::GetNextStar(*data);
    context->IsNotMaxStars = step.has_value();
    context->CanUpgrade = step && UserProfileExtensions::IsEnoughResources(
                                      User(), {ResourceItem(blueprint, step->blueprints), step->price});
    context->Description = step ? Format("{0} +{1}%", LocalizationManager::Get("stars_upgrade_desc"), step->bonus)
                                : LocalizationManager::Get("maximum_alert");
    if (!step) return;
    EventManager::DispatchEvent(EventWithData(EventTypeConstants::UPDATE_CAR_STARS_UPGRADE_PRICE, step->price));
}

void CarStarsUpgradeInfoDialogController::OnClickUpgrade() {
    if (!IsOpened()) return;  // two fingers buy one star
    auto reached = UpgradeRules::AddStar(*data);
    if (!reached) return;
    ButtonSoundController::Play(ButtonSoundType::UPGRADE);
    Close(true);
    if (isCelebrated)
        CarLevelUpScreenController::Open(data, *reached);
    else
        reached->Show();
}

}  // namespace Game
