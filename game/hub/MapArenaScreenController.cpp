#include "game/hub/MapArenaScreenController.h"
#include "game/rules/ConfigurationsExtensions.h"

#include <algorithm>

#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/garage/CarClaimController.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/hub/MapMenuCarPlaceController.h"
#include "game/hub/MapSceneManager.h"
#include "game/hub/RaceStarter.h"
#include "game/hub/SelectRaceTypeButtonController.h"
#include "game/presentation/AudioController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarUtils.h"
#include "game/rules/DataModelUtils.h"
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
       CanUpgradeStars, Slots, CardsMarkerCounter, IsCardsMarker)
FIELDS(MapArenaScreenController, stage)
HANDLERS(MapArenaScreenController, OnNextCar, OnPrevCar, OnClickToClaim, OnClickCarUpgrade, OnClickStarsUpgrade,
         OnClickCarStyling, OnClickCardsInventory, OnClickStartSelectedRace, OnClickStartRace, OnBackBtnHandler)

void MapArenaScreenController::Initialize(const ScreenData& data) {
    defaultModel = ScreenDataAs<std::string>(data);
    context = ContextOf<MapArenaScreenContext>(Object());
    StartTask(Prepare());
}

void MapArenaScreenController::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED,
                                   {this, &MapArenaScreenController::ShowCar});
    EventManager::AddEventListener(EventTypeConstants::LOCALIZATION_CHANGED,
                                   {this, &MapArenaScreenController::ShowInfo});
    EventManager::AddEventListener(EventTypeConstants::CAR_TECH_UPDATED, {this, &MapArenaScreenController::ShowInfo});
    if (isInited) StartTask(Prepare());
}
void MapArenaScreenController::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED,
                                      {this, &MapArenaScreenController::ShowCar});
    EventManager::RemoveEventListener(EventTypeConstants::LOCALIZATION_CHANGED,
                                      {this, &MapArenaScreenController::ShowInfo});
    EventManager::RemoveEventListener(EventTypeConstants::CAR_TECH_UPDATED,
                                      {this, &MapArenaScreenController::ShowInfo});
}

Task<> MapArenaScreenController::Prepare() {
    Started<> loading = UiController::LoadScene("Menu");
    co_await loading;
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::MAP);
    AudioController::Instance()->CleanSounds();
    ListCars();
    ShowCar();
    context->IsShowChangeCarBtn = cars.Count() > 1;
    SetInit(true);
    if (RaceStarter::IsRepeatAsked()) {
        RaceStarter::Repeat();
        co_return;
    }
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    Started<> hidden = SplashScreenController::Instance()->Hide();
    co_await hidden;
    co_await CarUtils::CheckForClaimCars();
}

// ---------------------------------------------------------------------------------------------------------- the cars

void MapArenaScreenController::ListCars() {
    auto* all = CarContextManager::Instance();
    all->SortCarsList();
    cars = all->cars;
    std::string& active = GlobalData::UserProfile->UserProfileData->ActiveCarModel;
    std::string wanted = defaultModel.empty() ? active : std::exchange(defaultModel, "");
    auto found = std::ranges::find_if(cars, [&](auto& car) { return car->Source->id == wanted; });
    if (found == cars.end()) found = std::ranges::find_if(cars, [](auto& car) { return car->IsClaimed; });
    carIndex = found == cars.end() ? 0 : static_cast<int>(found - cars.begin());
    // Races need a car that is his; the game may have lost the last one.
    if (UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile)) return;
    auto own = std::ranges::find_if(cars, [](auto& car) { return car->IsClaimed; });
    if (own != cars.end()) active = (*own)->Source->id;
}

void MapArenaScreenController::Step(int by) {
    if (cars.Count() < 2) return;
    carIndex = (carIndex + by + cars.Count()) % cars.Count();
    bool isOwned = static_cast<bool>(cars[carIndex]->GetCarData());
    // A race takes the last own car that was shown.
    if (isOwned) GlobalData::UserProfile->UserProfileData->ActiveCarModel = cars[carIndex]->Source->id;
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
    if (isOwned) EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

void MapArenaScreenController::OnShowSelectedCar(const std::string& model) {
    auto wanted = std::ranges::find_if(cars, [&](auto& car) { return car->Source->id == model; });
    if (wanted != cars.end()) Step(static_cast<int>(wanted - cars.begin()) - carIndex);
}

void MapArenaScreenController::ShowCar() {
    CarContextGlobal& shown = *cars[carIndex];
    Ptr<CarData> own = shown.GetCarData();
    player = own ? own : ConfigurationsExtensions::ToShowcaseCarData(*shown.Source);
    auto* place = MapMenuCarPlaceController::Instance();
    place->SpawnCar(player);
    place->PlayPath();
    OrbitCamera::Current()->Show(*place->CurrentCar()->sceneObject, place->CurrentCar()->Size());

    ShowInfo();
    context->IsClaimedCar = static_cast<bool>(own);
}

void MapArenaScreenController::ShowInfo() {
    if (!player) return;
    auto info = New<CarInfoContext>();
    info->Show(*player);
    context->Car = info;
    ShowUpgrades();
}

void MapArenaScreenController::ShowUpgrades() {
    if (!player) return;
    auto* all = CarContextManager::Instance();
    all->UpdatePropertiesCar(player->Model);
    Ptr<CarContextGlobal> car = all->GetCarGlobal(player->Model);
    context->CanClaim = car->CanClaim;
    context->CanUpgradeStars = car->CanStarsUpgrade;
    context->BlueprintProgress = car->BlueprintsProgress();
    context->BlueprintDescription = car->BlueprintsHint();
    context->CardsMarkerCounter = car->CardsWaiting();
    context->IsCardsMarker = context->CardsMarkerCounter > 0;
    context->Slots.Clear();
    for (const std::string& id : player->UpgradeCards) {
        auto slot = New<MapArenaSlotContext>();
        auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1));
        Ptr<CarCardData> card = UpgradeRules::GetCard(id);
        slot->IsFilled = resource && card;
        if (slot->IsFilled) {
            slot->Icon = LoadPicture(resource->imageType);
            slot->Rarity = RarityUtils::GetRaritySortingIndex(resource->rarity);
            slot->Level = DataModelUtils::GetLevel(*card);
        }
        context->Slots.Add(slot);
    }
}

// ----------------------------------------------------------------------------------------------------------- the ways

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
    RaceStarter::Start(SelectRaceTypeButtonController::ChosenKind(), RaceStarter::Rivals::Kept);
}
void MapArenaScreenController::OnClickStartRace() { UiController::Instance()->ShowDialog("SelectRace"); }

void MapArenaScreenController::OnBackBtnHandler() {
    if (!exitDialog) exitDialog = UiController::Instance()->ShowDialog("ExitDialog").Body();
}

void MapArenaScreenController::OnFrame() {
    if (KeyButton::WentDown(KeyButtonRole::Back) && KeyButton::IsFree(*stage)) OnBackBtnHandler();
}

}  // namespace Game
