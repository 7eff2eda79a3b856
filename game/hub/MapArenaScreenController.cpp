#include "game/hub/MapArenaScreenController.h"

#include <algorithm>

#include "engine/input/Keys.h"
#include "game/data/CarBuilding.h"
#include "game/data/CarUtils.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileDialogs.h"
#include "game/data/UserProfileExtensions.h"
#include "game/frame/EventManager.h"
#include "game/garage/CarClaimController.h"
#include "game/hub/MapMenuCarPlaceController.h"
#include "game/hub/MapSceneManager.h"
#include "game/hub/RaceStarter.h"
#include "game/hub/SelectRaceTypeButtonController.h"
#include "game/hub/StageView.h"
#include "game/presentation/AudioController.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MapArenaScreenContext, Car, IsClaimedCar, CanClaim, IsShowChangeCarBtn, BlueprintProgress, BlueprintDescription)
FIELDS(MapArenaScreenController, stage)
HANDLERS(MapArenaScreenController, OnNextCar, OnPrevCar, OnClickToClaim, OnClickCarStyling, OnClickStartSelectedRace,
         OnClickStartRace, OnBackBtnHandler)

void MapArenaScreenController::Initialize(const ScreenData& data) {
    defaultModel = ScreenDataAs<std::string>(data);
    context = ContextOf<MapArenaScreenContext>(Object());
    Dialogs.ClaimCar = CarClaimController::Open;
    StartTask(Prepare());
}

void MapArenaScreenController::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED,
                                   {this, &MapArenaScreenController::ShowCar});
    EventManager::AddEventListener(EventTypeConstants::LOCALIZATION_CHANGED,
                                   {this, &MapArenaScreenController::ShowInfo});
    if (isInited) StartTask(Prepare());
}
void MapArenaScreenController::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED,
                                      {this, &MapArenaScreenController::ShowCar});
    EventManager::RemoveEventListener(EventTypeConstants::LOCALIZATION_CHANGED,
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
    all->UpdatePropertiesAllCars();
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

void MapArenaScreenController::ShowCar() {
    constexpr float Angle = 226;
    CarContextGlobal& shown = *cars[carIndex];
    Ptr<CarData> own = shown.GetCarData();
    player = own ? own : ConfigurationsExtensions::ToShowcaseCarData(*shown.Source);
    auto* place = MapMenuCarPlaceController::Instance();
    place->SpawnCar(player);
    stage->Show(place->Object(), place->CurrentCar()->Size(), Angle);

    ShowInfo();
    context->IsClaimedCar = static_cast<bool>(own);
    context->CanClaim = shown.CanClaim;
    ShowBlueprints(*shown.Source);
}

void MapArenaScreenController::ShowInfo() {
    if (!player) return;
    auto info = New<CarInfoContext>();
    info->Show(*player);
    context->Car = info;
}

void MapArenaScreenController::ShowBlueprints(const CarConfig& config) {
    int held = UserProfileExtensions::GetResource(*GlobalData::UserProfile, config.blueprintId);
    int next = context->IsClaimedCar ? player->Stars : player->Stars - 1;
    bool isFull = next >= config.blueprintsPerStar.Count();
    int needed = isFull ? 1 : config.blueprintsPerStar[next];
    context->BlueprintProgress = isFull ? 1 : Clamp01(static_cast<float>(held) / static_cast<float>(needed));
    context->BlueprintDescription = isFull ? "MAX" : std::to_string(held) + "/" + std::to_string(needed);
}

// ----------------------------------------------------------------------------------------------------------- the ways

Task<> MapArenaScreenController::OnClickToClaim() { return CarClaimController::Open(player->Model); }

Task<> MapArenaScreenController::OnClickCarStyling() { return StylingScreen::Open(player); }
void MapArenaScreenController::OnClickStartSelectedRace() {
    RaceStarter::Start(SelectRaceTypeButtonController::ChosenKind(), RaceStarter::Rivals::Kept);
}
void MapArenaScreenController::OnClickStartRace() { UiController::Instance()->ShowDialog("SelectRace"); }

void MapArenaScreenController::OnBackBtnHandler() {
    if (!exitDialog) exitDialog = UiController::Instance()->ShowDialog("ExitDialog").Body();
}

void MapArenaScreenController::OnFrame() {
    if (Keys::WentDown(Key::Escape)) OnBackBtnHandler();
}

}  // namespace Game
