#include "game/hub/MapArenaScreenController.h"

#include <algorithm>

#include "game/camera/MenuCamera.h"
#include "game/camera/OrbitCamera.h"
#include "game/car/CarRenders.h"
#include "game/car/MapMenuCarPlaceController.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/Rarity.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarClaimController.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/garage/GarageScreenController.h"
#include "game/garage/ShowcaseController.h"
#include "game/hub/SeriesAutoraceController.h"
#include "game/hub/WayBackToRaces.h"
#include "game/online/BankStoreManager.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceStarter.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/KeyButton.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MapArenaSlotContext, Icon, Rarity, Level, IsFilled)
FIELDS(MapArenaScreenContext, Car, IsClaimedCar, CanClaim, IsShowChangeCarBtn, BlueprintProgress, BlueprintDescription,
       CanUpgradeStars, Slots, CardsMarkerCounter, IsCardsMarker, BlueprintInfoText, InventoryMarkerCount,
       IsShowInventoryMarker, RaceSponsoredPrizesMarkerCounter, IsRaceSponsoredPrizesMarkerCounter, CarListMarkerCount,
       IsShowCarListMarker, IsAutoraceOffered, AutopilotTickets)
FIELDS(MapArenaScreenController, stage)
HANDLERS(MapArenaScreenController, OnNextCar, OnPrevCar, OnClickToClaim, OnClickCarUpgrade, OnClickStarsUpgrade,
         OnClickCarStyling, OnClickCardsInventory, OnClickStartSelectedRace, OnClickStartRace, OnBackBtnHandler,
         OnClickIntermediateGarage, OnClickGoToCarUpgradeWithCarlist, OnClickToShowcase, OnClickAutorace)

void MapArenaScreenController::Initialize(const ScreenData& data) {
    defaultModel = ScreenDataAs<std::string>(data);
    context = ContextOf<MapArenaScreenContext>(Object());
    StartTask(Prepare());
}

// The one who stands here sees the car at once, others when they are back.
bool MapArenaScreenController::Renew(const ScreenData& data) {
    std::string model = ScreenDataAs<std::string>(data);
    Object().IsActive() ? OnShowSelectedCar(model) : SetDefaultCar(model);
    return false;
}

void MapArenaScreenController::OnEnabled() {
    using Hub = MapArenaScreenController;
    auto& bus = EventManager::Instance();
    Listen(bus, EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED, &Hub::OnActiveCarChanged);
    Listen(bus, EventTypeConstants::LOCALIZATION_CHANGED, &Hub::ShowInfo);
    Listen(bus, EventTypeConstants::CAR_TECH_UPDATED, &Hub::ShowInfo);
    Listen(bus, EventTypeConstants::RACE_SPONSORED_MISSIONS_UPDATE, &Hub::ShowMarkers);
    Listen(bus, ProfileResourcesChangedEvent::ID, &Hub::OnResourcesUpdated);
    if (isInited) StartTask(Prepare());
}

void MapArenaScreenController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (!isInited) return;
    if (CarContextManager::DependsOn(event.ResourceId)) ShowUpgrades();
    if (event.ResourceId == Autoraces::GetPrice().Id) ShowMarkers();
}

// In the next frame, when the prizes of the last race are paid. Nobody waits for it.
static Task<> SendRanks() {
    co_await NextFrame();
    NetworkUtils::UpdateTopPlayerSeasonRanks();
}

Task<> MapArenaScreenController::Prepare() {
    isPreparing = true;
    bool isNew = !UiController::IsSceneLoaded("Menu");
    co_await UiController::LoadScene("Menu");
    if (isNew) co_await NetworkUtils::UpdateTime();
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::MAP);
    OrbitCamera::Current()->RotateToTypeId("default", false, true);
    AudioController::Instance()->CleanSounds();
    ListCars();
    ShowCar();
    context->IsShowChangeCarBtn = cars.Count() > 1;
    SetInit(true);
    isPreparing = false;
    if (RaceStarter::Repeat()) co_return;
    if (!needActivatedCarModel.empty()) OnShowSelectedCar(std::exchange(needActivatedCarModel, ""));
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    AudioController::Instance()->StartPlay(true, "UI/3331");
    if (WayBackToRaces::Take() && !Object().FindInChildren<DialogController>()) OnClickStartRace();
    StartTask(SendRanks());
    co_await SplashScreenController::Instance()->Hide();
    // A crate that is still being shown leads to the car by itself.
    if (!UiController::Instance()->FindInChildren<CrateOpeningDialogController>())
        co_await CarUtils::CheckForClaimCars();
    // The store grants what was paid for and never arrived. Not before: the rewards would lie under the hub.
    BankStoreManager::Instance();
}

// ---------------------------------------------------------------------------------------------------------- the cars

void MapArenaScreenController::ListCars() {
    auto* all = CarContextManager::Instance();
    all->SortCarsList();
    cars = all->cars;
    std::string& active = Profile().ActiveCarModel;
    std::string wanted = defaultModel.empty() ? active : std::exchange(defaultModel, "");
    auto own = std::ranges::find_if(cars, [](auto& car) { return car->IsClaimed; });
    carIndex = IndexOf(cars, wanted);
    if (carIndex < 0) carIndex = own == cars.end() ? 0 : static_cast<int>(own - cars.begin());
    // Races need a car that is his; the game may have lost the last one.
    if (!UserProfileExtensions::GetActiveCar(User()) && own != cars.end()) active = (*own)->Source->id;
}

// A quest chooses its car by itself: that one races now, so it is shown.
void MapArenaScreenController::OnActiveCarChanged() {
    int index = IndexOf(cars, Profile().ActiveCarModel);
    if (!std::exchange(isLooking, false) && index >= 0) carIndex = index;
    StartTask(SwitchCar());
}

void MapArenaScreenController::Step(int by) {
    if (cars.Count() < 2) return;
    const CarContextGlobal& car = *cars[(carIndex + by + cars.Count()) % cars.Count()];
    // A race takes the last own car that was shown.
    car.GetCarData() ? UpgradeRules::Choose(car.Source->id) : LookAt(car.Source->id);
}

void MapArenaScreenController::LookAt(const std::string& model) {
    if (int wanted = IndexOf(cars, model); wanted >= 0) carIndex = wanted;
    isLooking = true;
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
}

void MapArenaScreenController::OnShowSelectedCar(const std::string& model) {
    if (isPreparing) {
        needActivatedCarModel = model;
        return;
    }
    if (int wanted = IndexOf(cars, model); wanted >= 0) Step(wanted - carIndex);
}

// A car whose vinyls have to be painted first takes a while.
Task<> MapArenaScreenController::SwitchCar() {
    if (!isInited) co_return;
    auto* splash = SplashScreenController::Instance();
    Ptr<CarData> own = cars[carIndex]->GetCarData();
    bool isCovered = own && !CarRenders::IsPainted(*own) && !splash->IsActive();
    if (isCovered) co_await splash->ShowByType(SplashScreenType::CAR_SWITCH);
    ShowCar();
    if (isCovered) splash->Hide();
}

void MapArenaScreenController::ShowCar() {
    CarContextGlobal& shown = *cars[carIndex];
    player = shown.GetShownCar();
    auto* place = MapMenuCarPlaceController::Instance();
    place->SpawnCar(player);
    place->PlayPath();
    MenuCamera::Instance()->SetTarget(*place->CurrentCar()->sceneObject, place->CurrentCar()->Size());

    ShowInfo();
    context->IsClaimedCar = static_cast<bool>(shown.GetCarData());
}

void MapArenaScreenController::ShowInfo() {
    if (!player) return;
    context->Car = CarInfoContext::Of(*player);
    ShowUpgrades();
}

void MapArenaScreenController::ShowUpgrades() {
    if (!player) return;
    auto* all = CarContextManager::Instance();
    all->UpdatePropertiesAllCars();
    Ptr<CarContextGlobal> car = all->GetCarGlobal(player->Model);
    context->CanClaim = car->CanClaim;
    context->CanUpgradeStars = car->CanStarsUpgrade;
    context->BlueprintProgress = car->BlueprintsProgress();
    context->BlueprintDescription = car->BlueprintsHint();
    context->CardsMarkerCounter = car->CardsWaiting();
    context->IsCardsMarker = context->CardsMarkerCounter > 0;
    context->BlueprintInfoText = car->CanClaim || car->IsClaimed ? "" : ClaimRules::GetLeagueText(*car->Source);
    context->Slots.Clear();
    for (const std::string& id : player->UpgradeCards) {
        auto slot = New<MapArenaSlotContext>();
        auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1));
        Ptr<CarCardData> card = CardUtils::GetCard(id);
        slot->IsFilled = resource && card;
        if (slot->IsFilled) {
            slot->Icon = LoadPicture(resource->imageType);
            slot->Rarity = RarityUtils::GetRaritySortingIndex(resource->rarity);
            slot->Level = DataModelUtils::GetLevel(*card);
        }
        context->Slots.Add(slot);
    }
    ShowMarkers();
}

void MapArenaScreenController::ShowMarkers() {
    const ProfileData& profile = Profile();
    context->InventoryMarkerCount = NavigationMarkers::CountCardsToRaise(profile);
    context->IsShowInventoryMarker = context->InventoryMarkerCount > 0;
    context->RaceSponsoredPrizesMarkerCounter = NavigationMarkers::CountMissionsDone(profile);
    context->IsRaceSponsoredPrizesMarkerCounter = context->RaceSponsoredPrizesMarkerCounter > 0;
    context->CarListMarkerCount = CarContextManager::Instance()->CountWaiting();
    context->IsShowCarListMarker = context->CarListMarkerCount > 0;
    context->IsAutoraceOffered = Autoraces::IsOffered(UserProfileExtensions::GetChosenRace(User()));
    context->AutopilotTickets = UserProfileExtensions::GetResource(User(), Autoraces::GetPrice().Id);
}

// ----------------------------------------------------------------------------------------------------------- the ways

Task<> MapArenaScreenController::OnClickIntermediateGarage() { return GarageScreenController::Open(player->Model); }
Task<> MapArenaScreenController::OnClickGoToCarUpgradeWithCarlist() {
    return GarageScreenController::Open(player->Model, ScreenType::GarageWithCarlist);
}
Task<> MapArenaScreenController::OnClickToShowcase() { return ShowcaseController::Open(player->Model); }
Task<> MapArenaScreenController::OnClickToClaim() { return CarClaimController::Open(player->Model); }
Task<> MapArenaScreenController::OnClickCarUpgrade() { return CarUpgradeCardsController::Open(player->Model); }
void MapArenaScreenController::OnClickStarsUpgrade() {
    UiController::Instance()
        ->ShowDialog<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog")
        ->Initialize(player->Model);
}

void MapArenaScreenController::OnClickCardsInventory() { UiController::Instance()->ShowDialog("CardsInventory"); }

Task<> MapArenaScreenController::OnClickCarStyling() { return StylingScreen::Open(player); }
void MapArenaScreenController::OnClickStartSelectedRace() {
    RaceStarter::Start(UserProfileExtensions::GetChosenRace(User()), RaceStarter::Rivals::Kept);
}
Task<> MapArenaScreenController::OnClickAutorace() {
    return SeriesAutoraceController::Open(UserProfileExtensions::GetChosenRace(User()));
}
void MapArenaScreenController::OnClickStartRace() { UiController::Instance()->ShowDialog("SelectRace"); }

void MapArenaScreenController::OnBackBtnHandler() {
    if (!exitDialog) exitDialog = UiController::Instance()->ShowDialog("ExitDialog").Body();
}

void MapArenaScreenController::OnFrame() {
    if (KeyButton::WentDown(KeyButtonRole::Back) && KeyButton::IsFree(*stage)) OnBackBtnHandler();
}

}  // namespace Game
