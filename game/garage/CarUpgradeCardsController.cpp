#include "game/garage/CarUpgradeCardsController.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/camera/OrbitCamera.h"
#include "game/car/CarParams.h"
#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/CarsListController.h"
#include "game/garage/GarageScreenController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(CarUpgradeCardsContext, Car, CarListMarkerCount, InventoryMarkerCount, MarketMarkerCount, IsShowCarListMarker,
       IsShowInventoryMarker, IsShowMarketMarker, CanUpgradeStars, IsShowChangeCarBtn, IsDebug, SkillHint, GearHint)
FIELDS(CarUpgradeCardsController, inventory, showMode, comboPanel)
HANDLERS(CarUpgradeCardsController, OnPrevCar, OnNextCar, MarketButton, OnClickCardsInventory, OnClickCarListExtended,
         OnClickStarsUpgrade, OnMapHandler, OnClickReturn, OnClickReturnToGarageWithCarlist)

// -------------------------------------------------------------------------------------------------------------- life

Task<> CarUpgradeCardsController::Open(std::string model) {
    auto* splash = SplashScreenController::Instance();
    if (splash->IsActive()) co_return;
    if (!model.empty()) UpgradeRules::Choose(model);
    auto* shown = UiController::Instance()->GetCurrentScreen();
    bool isOpen = shown && shown->Type == ScreenType::CarUpgradeCards;  // it follows the active car
    if (!isOpen) co_await splash->ShowByType(SplashScreenType::DEFAULT);
    EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
    if (!isOpen) UiController::Instance()->ShowScreen(ScreenType::CarUpgradeCards, {}, false);
}

Task<> CarUpgradeCardsController::OpenToImprove(std::string model) {
    co_await Open(std::move(model));
    auto* cards = dynamic_cast<CarUpgradeCardsController*>(UiController::Instance()->GetCurrentScreen());
    if (!cards) co_return;
    if (auto better = UpgradeRules::FindBetterCard(*cards->carData)) cards->inventory->Offer(*better);
    if (UpgradeRules::CanPayStar(*cards->carData)) cards->OnClickStarsUpgrade();
}

void CarUpgradeCardsController::Initialize(const ScreenData&) {
    context = ContextOf<CarUpgradeCardsContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    carData = UserProfileExtensions::GetActiveCar(User());
    CarContextManager::Instance()->SortCarsList();
    StartTask(Display());
}

void CarUpgradeCardsController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, EventTypeConstants::CAR_TECH_UPDATED, &CarUpgradeCardsController::Refresh);
    Listen(bus, EventTypeConstants::LOCALIZATION_CHANGED, &CarUpgradeCardsController::Refresh);
    Listen(bus, ProfileResourcesChangedEvent::ID, &CarUpgradeCardsController::Refresh);
    Listen(bus, EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, &CarUpgradeCardsController::OnActiveCarChanged);
    Listen(bus, CarCardDragEvent::ID, &CarUpgradeCardsController::OnCardDrag);
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    InvokeRepeating(&CarUpgradeCardsController::UpdateFreeCrateTimer, 0, 1);
    if (isInited) StartTask(Display());
}
void CarUpgradeCardsController::OnDisabled() { CancelInvoke(); }

Task<> CarUpgradeCardsController::Display() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_VIEW);
    DisplayCar();
    OrbitCamera::Current()->RotateToTypeId(showMode->normalCamSettingName);
    showMode->Reset();
    inventory->Reset();
    Refresh();
    AudioController::Instance()->StartPlay(true, "UI/3331");
    SetInit(true);
    SplashScreenController::Instance()->Hide();
}

// --------------------------------------------------------------------------------------------------------------- car

void CarUpgradeCardsController::DisplayCar() {
    auto* place = CarPlaceShowOnlyController::Instance();
    place->CreateCarSynchronously(carData);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
}

void CarUpgradeCardsController::Step(int by) {
    const auto& cars = CarContextManager::Instance()->cars;
    int count = cars.Count(), index = IndexOf(cars, carData->Model);
    if (index < 0) return;
    do index = (index + by + count) % count;
    while (!cars[index]->IsClaimed);
    if (Ptr<CarData> car = cars[index]->GetCarData(); car != carData) StartTask(UpdateScreenWithNewCar(car));
}

// A car whose vinyls have to be painted first takes a while.
Task<> CarUpgradeCardsController::UpdateScreenWithNewCar(Ptr<CarData> car) {
    auto* splash = SplashScreenController::Instance();
    bool isCovered = !CarRenders::IsPainted(*car) && !splash->IsActive();
    if (isCovered) co_await splash->ShowByType(SplashScreenType::CAR_SWITCH);
    UpgradeRules::Choose(car->Model);
    if (isCovered) splash->Hide();
}

void CarUpgradeCardsController::OnActiveCarChanged() {
    Ptr<CarData> active = UserProfileExtensions::GetActiveCar(User());
    if (!active || active == carData) return;
    carData = active;
    if (!isInited) return;  // it will be shown
    DisplayCar();
    showMode->Reset();
    inventory->Reset();
    Refresh();
}

void CarUpgradeCardsController::OnCardDrag(const CarCardDragEvent& event) { inventory->OnCardDrag(event); }

void CarUpgradeCardsController::Refresh() {
    CarContextManager::Instance()->UpdatePropertiesAllCars();
    context->Car = CarInfoContext::Of(*carData);
    inventory->Refresh();
    comboPanel->UpdateCombo(*carData);
    UpdateCarListAndInventoryMarkers();
    RefreshDebugInfo();
}

void CarUpgradeCardsController::UpdateCarListAndInventoryMarkers() {
    const auto& cars = CarContextManager::Instance()->cars;
    context->CarListMarkerCount = CarContextManager::Instance()->CountWaiting(carData->Model);
    context->IsShowCarListMarker = context->CarListMarkerCount > 0;
    context->IsShowChangeCarBtn = std::ranges::count_if(cars, [](auto& car) { return car->IsClaimed; }) > 1;
    context->CanUpgradeStars = CarContextManager::Instance()->GetCarGlobal(carData->Model)->CanStarsUpgrade;
    context->InventoryMarkerCount = NavigationMarkers::CountCardsToRaise(Profile());
    context->IsShowInventoryMarker = context->InventoryMarkerCount > 0;
}

// A crate of the market is free once in a while.
void CarUpgradeCardsController::UpdateFreeCrateTimer() {
    context->MarketMarkerCount = MarketOffers::IsFreeCrateDue() ? 1 : 0;
    context->IsShowMarketMarker = context->MarketMarkerCount > 0;
}

void CarUpgradeCardsController::RefreshDebugInfo() {
    if (!context->IsDebug) return;
    using enum CarParameterType;
    auto figure = [this](CarParameterType id) { return CarDataExtensions::CalculateCarParamPlayer(*carData, id); };
    context->SkillHint = Format("Power: {0},\nNitro: {1}\nGearbox: {2}\nGrip: {3}\nWeight: {4}\n", figure(ENGINE_POWER),
                                figure(NITRO_POWER), figure(GEARBOX), figure(GRIP), figure(WEIGHT));
    std::string lines;
    CarParams params(*carData);
    int number = 0;
    for (const Gear& gear : params.transmission->gears)
        lines += Format("{0}, {1}, {2}, {3}\n", number++, gear.MaxSpeed, gear.MaxAcceleration, gear.NitroAcceleration);
    context->GearHint = lines;
}

// --------------------------------------------------------------------------------------------------------------- ways

Task<> CarUpgradeCardsController::OnClickReturn() { return GarageScreenController::Open(carData->Model); }
Task<> CarUpgradeCardsController::OnClickReturnToGarageWithCarlist() {
    return GarageScreenController::Open(carData->Model, ScreenType::GarageWithCarlist);
}
Task<> CarUpgradeCardsController::OnMapHandler() {
    return CarUtils::CanClaimCars() ? CarUtils::CheckForClaimCars() : WayToHub::Open("", true);
}

void CarUpgradeCardsController::MarketButton() { MarketController::Open(MarketControllerTab::Crates); }
void CarUpgradeCardsController::OnClickCardsInventory() { UiController::Instance()->ShowDialog("CardsInventory"); }
void CarUpgradeCardsController::OnClickCarListExtended() {
    UiController::Instance()->ShowDialog<CarsListController>("CarListExtended")->Initialize(carData->Model);
}
void CarUpgradeCardsController::OnClickStarsUpgrade() {
    UiController::Instance()
        ->ShowDialog<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog")
        ->Initialize(carData->Model);
}

}  // namespace Game
