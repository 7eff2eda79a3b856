#include "game/garage/CarStarsUpgradeInfoDialogController.h"

#include "engine/core/Format.h"
#include "game/data/ConfigurationsExtensions.h"
#include "game/data/ConfigurationsUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/UserProfileExtensions.h"
#include "game/economy/ResourceContainers.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/UpgradeRules.h"
#include "game/ui/DialogUtils.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarStarsUpgradeInfoDialogContext, CanUpgrade, IsNotMaxStars, Description, CarName, Price, PriceIcon)
FIELDS(CarStarsUpgradeInfoDialogController, blueprintObject)
HANDLERS(CarStarsUpgradeInfoDialogController, OnClickUpgrade)
FIELDS(BlueprintsAlertController, blueprintObject, needCountText, priceAmount, priceImage)
HANDLERS(BlueprintsAlertController, OnClickBuy)

static const UserData& User() { return *GlobalData::UserProfile; }
static Ptr<Sprite> IconOf(const ResourceItem& price) {
    return LoadPicture(ConfigurationsExtensions::GetConfiguration(price)->imageType);
}

using Controller = CarStarsUpgradeInfoDialogController;

void Controller::OnEnabled() {
    EventManager::AddEventListener(ProfileResourcesChangedEvent::ID, {this, &Controller::Refresh});
}
void Controller::OnDisabled() {
    EventManager::RemoveEventListener(ProfileResourcesChangedEvent::ID, {this, &Controller::Refresh});
}

void Controller::Initialize(const std::string& carModel) {
    context = ContextOf<CarStarsUpgradeInfoDialogContext>(Object());
    data = carModel.empty() ? UserProfileExtensions::GetActiveCar(User())
                            : First(User().Cars, [&](auto& car) { return car.Model == carModel; });
    Refresh();
}

void Controller::Refresh() {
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
    context->Price = std::to_string(step->price.Amount);
    context->PriceIcon = IconOf(step->price);
}

void Controller::OnClickUpgrade() {
    auto step = UpgradeRules::GetNextStar(*data);
    if (!step) return;
    std::string blueprint = ConfigurationsExtensions::GetStockConfiguration(*data)->blueprintId;
    int missing = step->blueprints - UserProfileExtensions::GetResource(User(), blueprint);
    if (missing > 0)
        UiController::Instance()
            ->ShowDialog<BlueprintsAlertController>("Alerts/BlueprintsAlert")
            ->Initialize(blueprint, missing);
    else if (!context->CanUpgrade)
        DialogUtils::ShowAlertDialogByCurrency(step->price);
    else {
        UpgradeRules::NewLevel reached = UpgradeRules::AddStar(*data);
        Close(true);
        reached.Show();
    }
}

void BlueprintsAlertController::Initialize(const std::string& resID, int need) {
    bluebrint = ResourceItem(resID, need);
    auto config = ConfigurationsExtensions::GetConfiguration(bluebrint);
    price = ConfigurationsUtils::ParseResource(config->price);
    price.Amount *= need;
    blueprintObject->UpdateWith(config);
    needCountText->SetText(std::to_string(need));
    priceAmount->SetText(std::to_string(price.Amount));
    priceImage->SetSprite(IconOf(price));
}

void BlueprintsAlertController::OnClickBuy() {
    if (!UserProfileExtensions::IsEnoughResources(User(), price)) {
        DialogUtils::ShowAlertDialogByCurrency(price);
        return;
    }
    UserProfileExtensions::RemoveResource(User(), price.Id, price.Amount);
    UserProfileExtensions::AddResource(User(), bluebrint);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    Close(true);
}

}  // namespace Game
