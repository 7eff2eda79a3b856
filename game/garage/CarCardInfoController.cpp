#include "game/garage/CarCardInfoController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/rules/CardUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarCardInfoController, panel)
HANDLERS(CarCardInfoController, InstallHandler, UnistallHandler)

void CarCardInfoController::Initialize(const std::string& cardId, bool install, bool byGarage) {
    context = ContextOf<CarCardInfoContext>(Object());
    cardData = CardUtils::GetCard(cardId);
    canInstall = install;
    context->ByGarage = byGarage;
    context->ByInventory = !byGarage;
    panel->OnUpgraded = [this] { ShowWays(); };
    panel->Initialize(cardData);
    ShowWays();
}

void CarCardInfoController::ShowWays() {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    context->CanInstall = canInstall && UpgradeRules::Fits(*car, *cardData);
    context->CanUninstall = context->ByGarage && !canInstall && std::ranges::count(car->UpgradeCards, cardData->Id) > 0;
    context->PutBack = context->CanUninstall ? UpgradeRules::GetSlotText("card_put_back", *car, *cardData) : "";
}

void CarCardInfoController::Close(bool result) {
    if (!panel->IsUpgrading()) DialogController::Close(result);
}

void CarCardInfoController::InstallHandler() {
    if (panel->IsUpgrading() || !context->CanInstall) return;
    UpgradeRules::Install(*UserProfileExtensions::GetActiveCar(User()), cardData->Id);
    Close(true);
}

void CarCardInfoController::UnistallHandler() {
    if (panel->IsUpgrading() || !context->CanUninstall) return;
    UpgradeRules::Remove(*UserProfileExtensions::GetActiveCar(User()), cardData->Id);
    Close(true);
}

}  // namespace Game
