#include "game/garage/CarsListExtended.h"

#include "game/frame/EventManager.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/garage/CarsListController.h"
#include "game/rules/UpgradeRules.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(CarsListExtended, techInfoPanel)
HANDLERS(CarsListExtended, OnClickCarSelect, OnClickStarsUpgrade, OnClickCarUpgrade, OnClickCarStyling)

void CarsListExtended::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CAR_TECH_UPDATED, &CarsListExtended::OnCarsChanged);
}

void CarsListExtended::OnCarSelected(CarContext& car) { SelectCar(car.Source->id); }

// The car that the list was opened for, or the first one of the class.
void CarsListExtended::ApplySelectedCarModel(int classIndex) {
    const std::string& wanted = carsListController->carModel;
    auto fits = [&](auto& car) { return IsOfClass(car, classIndex); };
    auto chosen = First(cars, [&](auto& car) { return fits(car) && car.Source->id == wanted; });
    if (!chosen) chosen = First(cars, fits);
    SelectCar(chosen ? chosen->Source->id : "");
}

void CarsListExtended::SelectCar(const std::string& model) {
    if (CarContext* before = Find(selectedCarModel)) before->IsSelected = false;
    selectedCarModel = model;
    if (CarContext* now = Find(model)) now->IsSelected = true;
    techInfoPanel->UpdateContext(model);
    UpdateButtons();
}

void CarsListExtended::UpdateButtons() {
    auto car = CarContextManager::Instance()->GetCarGlobal(selectedCarModel);
    context->IsOwnSelected = car && car->IsClaimed;
    context->CanUpgradeStars = car && car->CanStarsUpgrade;
    context->CardsMarkerCounter = car ? car->CardsWaiting() : 0;
    context->CanUpgradeCards = context->CardsMarkerCounter > 0;
    context->DriveText = WayToHub::TextFor(selectedCarModel);
}

void CarsListExtended::OnCarsChanged() {
    CarsList::OnCarsChanged();
    if (selectedCarModel.empty()) return;
    techInfoPanel->UpdateContext(selectedCarModel);
    UpdateButtons();
}

void CarsListExtended::OnClickCarSelect() {
    if (!selectedCarModel.empty()) StartWay(WayToHub::Open(selectedCarModel, true));
}
void CarsListExtended::OnClickStarsUpgrade() {
    if (!context->IsOwnSelected) return;
    UpgradeRules::Choose(selectedCarModel);  // only the active car earns tuning points
    for (auto& car : context->Claimed) car->IsActiveCar = car->Source->id == selectedCarModel;
    UpdateButtons();
    UiController::Instance()
        ->ShowDialog<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog")
        ->Initialize(selectedCarModel);
}
void CarsListExtended::OnClickCarUpgrade() {
    if (context->IsOwnSelected) StartWay(CarUpgradeCardsController::Open(selectedCarModel));
}
void CarsListExtended::OnClickCarStyling() {
    auto car = CarContextManager::Instance()->GetCarGlobal(selectedCarModel);
    if (!car || !car->IsClaimed) return;
    UpgradeRules::Choose(selectedCarModel);
    StartWay(StylingScreen::Open(car->GetCarData()));
    EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
}

}  // namespace Game
