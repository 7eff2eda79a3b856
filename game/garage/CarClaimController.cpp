#include "game/garage/CarClaimController.h"

#include "engine/input/Keys.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/garage/ClaimPlaceController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/ClaimRules.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarClaimContext, FirstText, LastText, Car, IsReady, IsClaimed, FactsOpacity, IsTold)
FIELDS(CarClaimController)
HANDLERS(CarClaimController, OnClickClaim, OnClickLeave)

Task<> CarClaimController::Open(std::string model) {
    if (SplashScreenController::Instance()->IsActive()) co_return;  // on the way to another screen; the hub asks again
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::CarClaim, model, false);
}

void CarClaimController::Initialize(const ScreenData& data) {
    model = ScreenDataAs<std::string>(data);
    context = ContextOf<CarClaimContext>(Object());
    StartTask(Show());
}

// The hub asks again for the one that has to wait.
bool CarClaimController::Renew(const ScreenData& data) {
    if (isInited && !context->IsReady) return false;
    model = ScreenDataAs<std::string>(data);
    return true;
}

void CarClaimController::OnEnabled() {
    if (isInited) StartTask(Show());
}

// Backspace shows it once more.
void CarClaimController::OnFrame() {
    if (!context || !context->IsClaimed || isClosing || !Keys::WentDown(Key::Backspace)) return;
    StopAllTasks();
    StartTask(Celebrate());
}

static Ptr<CarData> Owned(const std::string& model) {
    return First(User().Cars, [&](auto& car) { return car.Model == model && car.IsActive; });
}

// Of the stage.
static CameraPathManager& Flight() {
    return *ClaimPlaceController::Instance()->Object().Parent()->FindInChildren<CameraPathManager>();
}

Task<> CarClaimController::Show() {
    co_await UiController::LoadScene("Menu");
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::CLAIM);
    Flight().StopPath();  // who left in its midst has switched it off, no more

    Ptr<CarData> own = Owned(model);
    Ptr<CarData> car = own ? own : CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at(model));
    auto* place = ClaimPlaceController::Instance();
    place->SpawnCar(car);
    OrbitCamera::Current()->Show(*place->Car()->sceneObject, place->Car()->Size());

    context->Car = CarInfoContext::Of(*car);
    context->FirstText = LocalizationManager::Get(User().Cars.empty() ? "first_car" : "new_car");
    context->LastText = LocalizationManager::Get("tap_to_garage");
    context->IsReady = !own;
    context->FactsOpacity = 1;
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Menu);
    SetInit(true);
    SplashScreenController::Instance()->Hide();
    if (own) co_await Celebrate();  // it was his already when the game went on
}

// Booked before anything is shown, so that closing the game loses nothing.
void CarClaimController::OnClickClaim() {
    if (!context->IsReady) return;
    context->IsReady = false;
    if (ClaimRules::Claim(model))
        StartTask(Celebrate());
    else
        StartTask(OnClickLeave());
}

Task<> CarClaimController::FadeFacts() {
    std::function<void(float)> fade = [this, from = context->FactsOpacity.Get()](float share) {
        context->FactsOpacity = from * (1 - share);
    };
    co_await CoroutineUtils::DoWithUpdate(1, fade);
}

Task<> CarClaimController::Celebrate() {
    constexpr float BeforeTouch = 0.5f;  // seconds: one who presses twice shall see it, too
    auto* place = ClaimPlaceController::Instance();
    auto* audio = AudioController::Instance();
    place->SpawnCar(Owned(model));
    place->Car()->SetEngine(true);
    OrbitCamera::Current()->Show(place->Object(), place->Car()->Size());
    audio->SwitchToMusicState(AudioController::MusicState::Silence);
    audio->StartPlay(true, "jingle_win");
    Started<> drive = place->StartTask(place->Animation());
    Flight().PlayPath();
    context->IsTold = false;
    StartTask(FadeFacts());
    co_await Seconds(BeforeTouch);
    context->IsClaimed = true;
    co_await Seconds(Flight().Duration() - BeforeTouch);
    OrbitCamera::Current()->RotateToTypeId("claim", false, true);
    context->IsTold = true;
    co_await drive;
}

Task<> CarClaimController::OnClickLeave() {
    if (isClosing) co_return;
    isClosing = true;
    auto* ui = UiController::Instance();
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    ClaimRules::KeepActiveCar();  // a better one is his, whichever he looks at next
    bool isFirst = User().Cars.Count() < 2;
    ui->ShowScreen(isFirst         ? ScreenType::TutorialFirstClaimCar
                   : !Owned(model) ? ScreenType::Map
                                   : ScreenType::CarUpgradeCards,
                   {}, false);
}

}  // namespace Game
