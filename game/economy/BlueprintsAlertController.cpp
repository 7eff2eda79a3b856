#include "game/economy/BlueprintsAlertController.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/Purse.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(BlueprintsAlertController, blueprintObject, needCountText, priceAmount, priceImage, buy)
HANDLERS(BlueprintsAlertController, OnClickBuy)

void BlueprintsAlertController::Initialize(const std::string& resID, int need) {
    blueprint = ResourceItem(resID, need);
    auto config = ConfigurationsExtensions::GetConfiguration(blueprint);
    price = ConfigurationsUtils::ParseResource(config->price);
    price.Amount *= need;
    blueprintObject->UpdateWith(config);
    needCountText->SetText(std::to_string(need));
    priceAmount->SetText(ConfigurationsExtensions::GetAmount(price.Amount));
    priceImage->SetSprite(LoadPicture(ConfigurationsExtensions::GetConfiguration(price)->imageType));
    ShowButton();
}

void BlueprintsAlertController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &BlueprintsAlertController::ShowButton);
}

void BlueprintsAlertController::ShowButton() {
    buy->SetCanPay(UserProfileExtensions::IsEnoughResources(User(), price));
}

void BlueprintsAlertController::OnClickBuy() {
    if (!IsOpened()) return;  // two fingers buy once
    auto add = [this] { UserProfileExtensions::AddResource(User(), blueprint); };
    if (!Purse::Pay({price}, add)) return;
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    Close(true);
}

}  // namespace Game
