#include "game/garage/ShowcaseController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/CarBadge.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/Goods.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"
#include "game/ui/WayToHub.h"

namespace Game {

FIELDS(ShowcaseContext, IsDebug, IsClaimed, IsUnlocked, IsLocked, DescriptionLocked, Name, Description, BlueprintImage,
       BlueprintProgress, HasNextStar, Stars)
FIELDS(ShowcaseScreen)
FIELDS(ShowcaseController)
HANDLERS(ShowcaseController, OnPrevCar, OnNextCar, OnClickReturn, OnClickToDebugGetFree)

// ------------------------------------------------------------------------------------------------------------ any car

void ShowcaseScreen::OnEnabled() {
    if (isInited) StartTask(Show());
}

Task<> ShowcaseScreen::Show() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::GARAGE_UNCLAIMED);
    auto* place = CarPlaceShowcaseController::Instance();
    place->ReloadCar(shown);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    SetInit(true);
    SplashScreenController::Instance()->Hide();
}

// --------------------------------------------------------------------------------------------------- those of the game

Task<> ShowcaseController::Open(std::string model) {
    if (SplashScreenController::Instance()->IsActive()) co_return;
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::Showcase, model, false);
}

void ShowcaseController::Initialize(const ScreenData& data) {
    context = ContextOf<ShowcaseContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    CarContextManager::Instance()->SortCarsList();
    cars = CarContextManager::Instance()->cars;
    if (!Renew(data)) Fill();
    StartTask(Show());
}

bool ShowcaseController::Renew(const ScreenData& data) {
    int wanted = IndexOf(cars, ScreenDataAs<std::string>(data));
    if (wanted < 0) return false;
    carIndex = wanted;
    Fill();
    return true;
}

void ShowcaseController::OnEnabled() {
    ShowcaseScreen::OnEnabled();
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &ShowcaseController::UpdateBlueprints);
    Listen(EventManager::Instance(), EventTypeConstants::LOCALIZATION_CHANGED, &ShowcaseController::Fill);
}

void ShowcaseController::Step(int by) {
    if (cars.Count() < 2) return;
    carIndex = (carIndex + by + cars.Count()) % cars.Count();
    Fill();
    StopAllTasks();
    StartTask(Show());
}

void ShowcaseController::Fill() {
    const CarContextGlobal& car = *cars[carIndex];
    shown = car.GetShownCar();
    bool isOwn = static_cast<bool>(car.GetCarData());
    bool isReached = ClaimRules::IsLeagueReached(*car.Source);
    context->ShowCog(*shown);
    context->Name = LocalizationManager::Get(car.Source->blueprintId);
    context->BlueprintImage = LoadPicture(CarBadge(*shown).blueprintIcon);
    context->Stars = shown->Stars;
    context->IsClaimed = isOwn;
    context->IsUnlocked = !isOwn && isReached;
    context->IsLocked = !isOwn && !isReached;
    context->DescriptionLocked = ClaimRules::GetLeagueText(*car.Source);
    UpdateBlueprints();
    EventManager::DispatchEvent(CarOnShowEvent(shown));
}

void ShowcaseController::UpdateBlueprints() {
    if (cars.empty()) return;
    const std::string& model = cars[carIndex]->Source->id;
    CarContextManager::Instance()->UpdatePropertiesCar(model);
    auto car = CarContextManager::Instance()->GetCarGlobal(model);
    context->Description = car->BlueprintsHint();
    context->BlueprintProgress = car->BlueprintsProgress();
    context->HasNextStar = car->BlueprintsNeed > 0;
}

Task<> ShowcaseController::OnClickReturn() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    co_await WayToHub::Open(cars[carIndex]->Source->id);
}

void ShowcaseController::OnClickToDebugGetFree() {
    if (GlobalData::IsDebug) Goods(ResourceItem(cars[carIndex]->Source->blueprintId, 1)).Give();
}

}  // namespace Game
