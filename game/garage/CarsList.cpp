#include "game/garage/CarsList.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/garage/CarClaimController.h"
#include "game/garage/CarsListController.h"
#include "game/garage/GarageScreenController.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/ScrollItems.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarsListContext, Claimed, NotClaimed, HasClaimed, HasNotClaimed, Filters, IsOwnSelected, CanUpgradeStars,
       CanUpgradeCards, CardsMarkerCounter, DriveText)
FIELDS(CarClassFilterContext, Icon, IsAll, IsChosen, IsMarker, Marker)
HANDLERS(CarClassFilterContext, OnClick)
FIELDS(CarsList, scrollerGrid)

void CarClassFilterContext::OnClick() { Chosen(); }

void CarsList::OnCreated() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &CarsList::OnCloseAll);
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &CarsList::OnResourcesChanged);
    // A new season may take the league that a car belongs to.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP, &CarsList::OnCarsChanged);
}
void CarsList::OnResourcesChanged(const ProfileResourcesChangedEvent& event) {
    if (CarContextManager::DependsOn(event.ResourceId)) OnCarsChanged();
}
void CarsList::OnCarsChanged() {
    if (!context) return;
    CarContextManager::Instance()->UpdatePropertiesAllCars();
    UpdateMarkers();
    for (auto* list : {&context->Claimed, &context->NotClaimed})
        for (auto& car : *list) car->UpdateProperties();
}
void CarsList::OnCloseAll() {
    if (carsListController && carsListController->IsOpened()) carsListController->Close(false);
}

void CarsList::Initialize(CarsListController& controller) {
    context = ContextOf<CarsListContext>(controller.Object());
    carsListController = &controller;
    for (int i = 0; i <= GlobalData::Configurations->CarClasses.Count(); ++i) {
        auto filter = New<CarClassFilterContext>();
        filter->IsAll = i == 0;
        if (i > 0) filter->Icon = LoadPicture(GlobalData::Configurations->CarClasses[i - 1]->icon);
        filter->Chosen = [this, i] { ApplyFilter(i); };
        context->Filters.Add(filter);
    }
    ApplyFilter(0);
}

void CarsList::ApplyFilter(int index) {
    classIndex = index;
    for (int i = 0; i < context->Filters.Count(); ++i) context->Filters[i]->IsChosen = i == index;
    StopAllTasks();
    CarContextManager::Instance()->SortCarsList();
    cars = CarContextManager::Instance()->cars;
    context->Claimed.Clear();
    context->NotClaimed.Clear();
    context->HasClaimed = context->HasNotClaimed = false;
    scrollerGrid->StopMovement();
    scrollerGrid->SetNormalizedPosition({0, 1});
    UpdateMarkers();
    ApplySelectedCarModel(index);
    StartTask(Fill());
}

namespace {
// Goes also with a list that is closed below it.
struct PictureCover {
    bool isUp;
    ~PictureCover() {
        if (isUp && SplashScreenController::IsInstantiated()) SplashScreenController::Instance()->Hide();
    }
};
}  // namespace

// One after the other: the first time, each picture is taken, behind a cover.
Task<> CarsList::Fill() {
    auto* splash = SplashScreenController::Instance();
    const bool isCovered = !CarRenders::IsCarImagesAvailable() && !splash->IsActive();
    if (isCovered) co_await splash->ShowByType(SplashScreenType::DEFAULT);
    const PictureCover cover{isCovered};
    const int atOnce = RowsAtOnce();  // its own rows make the next pictures long
    int shown = 0;
    for (int i = 0; i < cars.Count(); ++i) {
        if (!IsOfClass(*cars[i], classIndex)) continue;
        auto item = New<CarContext>(*cars[i]);
        item->IsSelected = CheckSelected(item->Source->id);
        item->IsActiveCar = item->Source->id == Profile().ActiveCarModel;
        item->CarSelected = [this](CarContext& car) { OnCarSelected(car); };
        (item->IsClaimed ? context->Claimed : context->NotClaimed).Add(item);
        (item->IsClaimed ? context->HasClaimed : context->HasNotClaimed) = true;
        if (++shown % atOnce == 0) co_await NextFrame();
        if (item->IsSelected) RevealRow(*scrollerGrid, *item);
    }
}

void CarsList::UpdateMarkers() {
    for (int i = 0; i < context->Filters.Count(); ++i) {
        auto isWaiting = [i](auto& car) { return IsOfClass(*car, i) && car->IsWaiting(); };
        context->Filters[i]->Marker = static_cast<int>(std::ranges::count_if(cars, isWaiting));
        context->Filters[i]->IsMarker = context->Filters[i]->Marker > 0;
    }
}

bool CarsList::IsOfClass(const CarContextGlobal& car, int classIndex) {
    return classIndex == 0 || car.Source->carClass == GlobalData::Configurations->CarClasses[classIndex - 1]->id;
}

CarContext* CarsList::Find(const std::string& model) const {
    for (auto* list : {&context->Claimed, &context->NotClaimed})
        for (auto& car : *list)
            if (car->Source->id == model) return car.Get();
    return nullptr;
}

// --------------------------------------------------------------------------------------------------------------- ways

// They outlive the dialog: the next screen closes it.
void CarsList::StartWay(Task<> way) { UiController::Instance()->StartTask(std::move(way)); }

void CarsList::OnCarSelected(CarContext& car) {
    StartWay(car.CanClaim ? GoToClaim(car.Source->id) : GarageScreenController::Open(car.Source->id));
}

Task<> CarsList::GoToClaim(std::string model) {
    co_await CarClaimController::Open(model);
    EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
}

}  // namespace Game
