#include "game/garage/CarCardInfoController.h"

#include <algorithm>
#include "engine/core/Format.h"

#include "game/data/DataModelUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/UserProfileExtensions.h"
#include "game/economy/ResourceParticleAnimationController.h"
#include "game/frame/EventManager.h"
#include "game/garage/UpgradeRules.h"
#include "game/ui/DialogUtils.h"

namespace Game {

FIELDS(CarCardInfoController, cardObject, cuTemplate, xpTemplate, cuStart, cuEnd, xpStart, xpEnd, cuTime, xpTime, pause,
       EXP_ALIQUOT)
HANDLERS(CarCardInfoController, UpgradeLevel, InstallHandler, UnistallHandler)

static Ptr<CarData> ActiveCar() { return UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile); }

void CarCardInfoController::OnEnabled() {
    EventManager::AddEventListener(ProfileResourcesChangedEvent::ID,
                                   {this, &CarCardInfoController::OnResourcesChanged});
}
void CarCardInfoController::OnDisabled() {
    EventManager::RemoveEventListener(ProfileResourcesChangedEvent::ID,
                                      {this, &CarCardInfoController::OnResourcesChanged});
}

void CarCardInfoController::Initialize(const std::string& cardId, bool install, bool byGarage) {
    context = ContextOf<CarCardInfoContext>(Object());
    cardData = UpgradeRules::GetCard(cardId);
    canInstall = install;
    context->ByGarage = byGarage;
    context->ByInventory = !byGarage;
    Refresh();
}

void CarCardInfoController::OnResourcesChanged() {
    if (!animate && cardData) Refresh();
}

void CarCardInfoController::Refresh() {
    cardObject->UpdateWith(cardData);
    context->Show(*cardData);
    Ptr<CarData> car = ActiveCar();
    context->CanInstall = canInstall && UpgradeRules::Fits(*car, *cardData);
    context->CanUninstall = !canInstall && std::ranges::count(car->UpgradeCards, cardData->Id) > 0;
}

void CarCardInfoController::Close(bool result) {
    if (!animate) DialogController::Close(result);
}

// ------------------------------------------------------------------------------------------------------------ the
// level

void CarCardInfoController::UpgradeLevel() {
    if (animate || !context->IsNotMaxLvl) return;
    if (context->IsReadyToUpgrade)
        StartTask(UpgradeCard());
    else if (DataModelUtils::IsReadyToUpgrade(*cardData).isNeedMoney)
        DialogUtils::ShowAlertDialogByCurrency(UpgradeRules::GetPrice(*cardData));
}

Task<> CarCardInfoController::UpgradeCard() {
    animate = true;
    ResourceItem price = UpgradeRules::GetPrice(*cardData);
    int experience = DataModelUtils::GetConfig(*cardData)->xpPerLevel[cardData->Level - 1];
    UpgradeRules::NewLevel reached = UpgradeRules::RaiseCard(*cardData);
    auto& icon = Instantiate(cuTemplate, &Object()).Get<ResourceParticleAnimationController>();
    icon.image->SetSprite(context->PriceIcon);
    icon.amountText->SetText(Format("-{0}", price.Amount));
    icon.Initialize(cuTime, *cuStart, *cuEnd);
    co_await Seconds(pause);
    Refresh();
    co_await Seconds(pause);
    co_await ExperienceAnimation(experience);
    animate = false;
    reached.Show();
}

Task<> CarCardInfoController::ExperienceAnimation(int amount) {
    constexpr float Between = 0.1f;
    for (int i = 0, count = std::max(1, amount / EXP_ALIQUOT); i < count; ++i) {
        auto& icon = Instantiate(xpTemplate, &Object()).Get<ResourceParticleAnimationController>();
        std::function<void()> arrived;
        if (i == 0) arrived = [] { EventManager::DispatchEvent(EventTypeConstants::PLAYER_EXP_UPDATED); };
        icon.Initialize(xpTime, *xpStart, *xpEnd, arrived);
        co_await Seconds(Between);
    }
}

// -------------------------------------------------------------------------------------------------------------- the
// car

void CarCardInfoController::InstallHandler() {
    if (animate || !context->CanInstall) return;
    UpgradeRules::Install(*ActiveCar(), cardData->Id);
    Close(true);
}

void CarCardInfoController::UnistallHandler() {
    if (animate || !context->CanUninstall) return;
    UpgradeRules::Remove(*ActiveCar(), cardData->Id);
    Close(true);
}

}  // namespace Game
