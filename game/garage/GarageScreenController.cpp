#include "game/garage/GarageScreenController.h"

#include <algorithm>

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarClaimController.h"
#include "game/garage/CarLevelUpScreenController.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/garage/CarsListController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(GarageScreenContext, Car, IsClaimedCar, IsOtherCarActive, CanImprove, CanDrive, DriveText, CanClaim, CanBuy,
       CanPay, BlueprintDescription, BlueprintProgress, ShowBlueprintsMarker, BlueprintInfoText, UpgradeMarkerCount,
       CarListMarkerCount, IsShowUpgradeMarker, IsShowCarListMarker, IsShowChangeCarBtn, PriceAmountText, PriceImage)
FIELDS(GarageScreenController, infoPanel, techInfoPanel, comboPanel, tuningPanel, showMode, carList, debugShowLevelUp)
HANDLERS(GarageScreenController, OnClickPrevCar, OnClickNextCar, OnClickReturn, OnClickClose, OnClickCarSelect,
         OnClickImprove, OnClickCarUpgrade, OnClickCarStyling, OnClickStarsUpgrade, OnClickCarlist, OnClickStage,
         OnClickBuyNewCar, OnClickToClaim)

// -------------------------------------------------------------------------------------------------------------- life

Task<> GarageScreenController::Open(std::string model, ScreenType type) {
    auto* ui = UiController::Instance();
    std::string wanted = model.empty() ? Profile().ActiveCarModel : model;
    auto* open = dynamic_cast<GarageScreenController*>(ui->GetCurrentScreen());
    if (open && open->Type == type) {
        open->UpdateSelectedCar(wanted);
        EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
        co_return;
    }
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
    ui->ShowScreen(type, wanted, false);
}

void GarageScreenController::Initialize(const ScreenData& data) {
    context = ContextOf<GarageScreenContext>(Object());
    carModel = ScreenDataAs<std::string>(data);
    startActiveCarModel = Profile().ActiveCarModel;
    infoPanel->autoUpdate = false;
    CreateCarList();
    StartTask(Display());
}

bool GarageScreenController::Renew(const ScreenData& data) {
    int wanted = IndexOf(cars, ScreenDataAs<std::string>(data));
    if (wanted < 0 || wanted == carIndex) return false;
    carIndex = wanted;
    return true;
}

void GarageScreenController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, EventTypeConstants::CAR_TECH_UPDATED, &GarageScreenController::OnTechUpdated);
    Listen(bus, EventTypeConstants::CAR_RANK_UPDATED, &GarageScreenController::OnRankUpdated);
    Listen(bus, EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, &GarageScreenController::UpdateBottomButtons);
    Listen(bus, EventTypeConstants::LOCALIZATION_CHANGED, &GarageScreenController::OnTechUpdated);
    // A new season may take the league that a car belongs to.
    Listen(bus, EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP, &GarageScreenController::OnTechUpdated);
    Listen(bus, ProfileResourcesChangedEvent::ID, &GarageScreenController::OnResourcesUpdated);
    if (isInited) StartTask(Display());
}

Task<> GarageScreenController::Display() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_VIEW);
    // Not before: a race that ends here takes the sound of the coast with it, which menus without music have, too.
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    ApplyCarData();
    OrbitCamera::Current()->RotateToTypeId(showMode->normalCamSettingName);
    AudioController::Instance()->StartPlay(true, "UI/3331");
    SetInit(true);
    SplashScreenController::Instance()->Hide();
}

// --------------------------------------------------------------------------------------------------------------- cars

void GarageScreenController::CreateCarList() {
    if (carList) {
        carList->Initialize();
        carList->OnCarSelected = [this](const std::string& model) { UpdateSelectedCar(model); };
    } else
        CarContextManager::Instance()->SortCarsList();
    cars = CarContextManager::Instance()->cars;
    context->IsShowChangeCarBtn = cars.Count() > 1;
    carIndex = IndexOf(cars, carModel);
    if (carIndex >= 0) return;
    auto own = std::ranges::find_if(cars, [](auto& car) { return car->IsClaimed; });
    carIndex = own == cars.end() ? 0 : static_cast<int>(own - cars.begin());
}

void GarageScreenController::Step(int by) {
    if (cars.Count() > 1) Show((carIndex + by + cars.Count()) % cars.Count());
}

void GarageScreenController::UpdateSelectedCar(const std::string& model) {
    if (int wanted = IndexOf(cars, model); wanted >= 0) Show(wanted);
}

void GarageScreenController::Show(int index) {
    carIndex = index;
    if (isInited) ApplyCarData();
}

void GarageScreenController::ApplyCarData() {
    CarContextGlobal& shown = *cars[carIndex];
    player = shown.GetShownCar();
    carModel = shown.Source->id;
    auto* place = CarPlaceShowOnlyController::Instance();
    place->CreateCarSynchronously(player);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    showMode->Reset();
    if (carList) carList->Select(carModel);
    ShowFigures();
    EventManager::DispatchEvent(CarOnShowEvent(player));
}

void GarageScreenController::OnTechUpdated() {
    if (!isInited) return;
    if (carList) carList->Refresh();
    ShowFigures();
}

void GarageScreenController::OnRankUpdated() {
    UpdateBottomButtons();
    if (isInited && carList) carList->Refresh();
}

// The market, which opens above the garage, has something for each car of the list.
void GarageScreenController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    UpdateBottomButtons();
    if (isInited && carList && CarContextManager::DependsOn(event.ResourceId)) carList->Refresh();
}

void GarageScreenController::ShowFigures() {
    if (!player) return;
    context->Car = CarInfoContext::Of(*player);
    techInfoPanel->UpdateContext(carModel);
    comboPanel->UpdateCombo(*player);
    infoPanel->UpdateContext(player, false);
    if (tuningPanel->IsRunning()) tuningPanel->UpdatePrizes(carModel);
    UpdateBottomButtons();
}

void GarageScreenController::UpdateBottomButtons() {
    if (!player) return;
    auto* all = CarContextManager::Instance();
    all->UpdatePropertiesAllCars();
    const CarContextGlobal& car = *all->GetCarGlobal(carModel);
    context->IsClaimedCar = car.IsClaimed;
    context->IsOtherCarActive = startActiveCarModel != Profile().ActiveCarModel;
    context->BlueprintDescription = car.BlueprintsHint();
    context->BlueprintProgress = car.BlueprintsProgress();
    context->ShowBlueprintsMarker = car.CanStarsUpgrade;
    context->UpgradeMarkerCount = car.CardsWaiting();
    context->IsShowUpgradeMarker = car.CardsWaiting() > 0;
    context->CarListMarkerCount = all->CountWaiting();
    context->IsShowCarListMarker = context->CarListMarkerCount > 0;

    context->CanImprove = carModel == Profile().ActiveCarModel &&
                          (UpgradeRules::FindBetterCard(*player) || UpgradeRules::CanPayStar(*player));
    context->CanDrive = car.IsClaimed && !context->CanImprove;
    context->DriveText = WayToHub::TextFor(carModel);
    context->CanClaim = car.CanClaim;
    context->BlueprintInfoText = car.IsClaimed ? "" : ClaimRules::GetLeagueText(*car.Source);
    ResourceItem price = ClaimRules::GetPrice(*car.Source);
    context->CanBuy = !car.IsClaimed && !car.CanClaim;
    context->CanPay = UserProfileExtensions::IsEnoughResources(User(), {price});
    context->PriceAmountText = std::to_string(price.Amount);
    context->PriceImage = LoadPicture(ConfigurationsExtensions::GetConfiguration(price)->imageType);
}

// --------------------------------------------------------------------------------------------------------------- ways

Task<> GarageScreenController::ToMap(bool closesWindows) {
    return CarUtils::CanClaimCars() ? CarUtils::CheckForClaimCars() : WayToHub::Open("", closesWindows);
}

Task<> GarageScreenController::OnClickReturn() { return ToMap(false); }
Task<> GarageScreenController::OnClickClose() {
    UpgradeRules::Choose(startActiveCarModel);
    return ToMap(true);
}
Task<> GarageScreenController::OnClickCarSelect() {
    if (!context->IsClaimedCar) co_return;
    UpgradeRules::Choose(carModel);
    co_await ToMap(true);
}
Task<> GarageScreenController::OnClickImprove() {
    if (UpgradeRules::FindBetterCard(*player)) co_return co_await CarUpgradeCardsController::OpenToImprove(carModel);
    OnClickStarsUpgrade();
}
Task<> GarageScreenController::OnClickCarUpgrade() {
    if (context->IsClaimedCar) co_await CarUpgradeCardsController::Open(carModel);
}
Task<> GarageScreenController::OnClickCarStyling() {
    if (!context->IsClaimedCar) co_return;
    UpgradeRules::Choose(carModel);
    co_await StylingScreen::Open(player);
}
void GarageScreenController::OnClickStarsUpgrade() {
    if (!context->IsClaimedCar) return;
    UpgradeRules::Choose(carModel);
    auto dialog =
        UiController::Instance()->ShowDialog<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog");
    dialog->isCelebrated = true;
    dialog->Initialize(carModel);
}
void GarageScreenController::OnClickCarlist() {
    UiController::Instance()->ShowDialog<CarsListController>("CarList")->Initialize(carModel);
}
void GarageScreenController::OnClickStage() {
    if (!isInited || !showMode->IsNormal()) return;
    debugShowLevelUp ? CarLevelUpScreenController::Open(player, {}) : showMode->OnClickShowMode();
}
Task<> GarageScreenController::OnClickToClaim() { return CarClaimController::Open(carModel); }
Task<> GarageScreenController::OnClickBuyNewCar() {
    if (ClaimRules::BuyBlueprints(*cars[carIndex]->Source)) co_await CarClaimController::Open(carModel);
}

}  // namespace Game
