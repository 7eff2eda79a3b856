#include "game/garage/CarClaimController.h"

#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/ClaimPlaceController.h"
#include "game/hub/MapSceneManager.h"
#include "game/presentation/AudioController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ClaimRules.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarClaimContext, FirstText, Car, IsReady)
FIELDS(CarClaimController)
HANDLERS(CarClaimController, OnClickClaim)

Task<> CarClaimController::Open(std::string model) {
    if (SplashScreenController::Instance()->IsActive()) co_return;  // on the way to another screen; the hub asks again
    Started<> cover = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await cover;
    UiController::Instance()->ShowScreen(ScreenType::CarClaim, model, false);
}

void CarClaimController::Initialize(const ScreenData& data) {
    model = ScreenDataAs<std::string>(data);
    context = ContextOf<CarClaimContext>(Object());
    StartTask(Show());
}

void CarClaimController::OnEnabled() {
    if (isInited) StartTask(Show());
}

Task<> CarClaimController::Show() {
    Started<> loading = UiController::LoadScene("Menu");
    co_await loading;
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::CLAIM);

    Ptr<CarData> car = ConfigurationsExtensions::ToCarData(*GlobalData::Configurations->Cars_dic.at(model));
    auto* place = ClaimPlaceController::Instance();
    place->SpawnCar(car);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    OrbitCamera::Current()->RotateToTypeId("claim");

    auto info = New<CarInfoContext>();
    info->Show(*car);
    context->Car = info;
    context->FirstText = LocalizationManager::Get(GlobalData::UserProfile->Cars.empty() ? "first_car" : "new_car");
    context->IsReady = true;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    SetInit(true);
    SplashScreenController::Instance()->Hide();
}

Task<> CarClaimController::OnClickClaim() {
    if (!context->IsReady) co_return;
    context->IsReady = false;
    if (ClaimRules::Claim(model)) AudioController::Instance()->StartPlay(true, "jingle_win");
    Started<> cover = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await cover;
    bool isFirst = GlobalData::UserProfile->Cars.Count() < 2;
    UiController::Instance()->ShowScreen(isFirst ? ScreenType::TutorialFirstClaimCar : ScreenType::Map, {}, false);
}

}  // namespace Game
