#include "game/garage/CarClaimController.h"

#include "engine/input/Keys.h"
#include "engine/ui/PointerRouter.h"
#include "game/camera/CameraPathManager.h"
#include "game/camera/OrbitCamera.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/garage/ClaimPlaceController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/ClaimRules.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarClaimContext, FirstText, LastText, Car, IsReady, HasFacts, FactsOpacity, IsTold)
FIELDS(CarClaimController)
HANDLERS(CarClaimController, OnClickLeave)

Task<> CarClaimController::Open(std::string model) {
    if (SplashScreenController::Instance()->IsActive()) co_return;  // on the way to another screen; the hub asks again
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::CarClaim, model, false);
}

// Booked before anything is shown, so that closing the game loses nothing.
void CarClaimController::Initialize(const ScreenData& data) {
    context = ContextOf<CarClaimContext>(Object());
    model = ScreenDataAs<std::string>(data);
    ClaimRules::Claim(model);
    StartTask(Show());
}

void CarClaimController::OnEnabled() {
    if (isInited) StartTask(Show());
}

// Backspace shows it once more. Any other key leads on, as a tap does.
void CarClaimController::OnFrame() {
    if (!context || !context->IsReady || isClosing) return;
    auto* leave = FindInChildren<KeyButton>();
    if (!leave || !KeyButton::IsFree(leave->Object()) || KeyButton::HasAnswered()) return;
    if (Keys::WentDown(Key::Backspace)) {
        StopAllTasks();
        StartTask(Show());
    } else if (Keys::AnyWentDown() && !KeyButton::WentDown(KeyButtonRole::Both))  // which the button hears itself
        PointerRouter::Submit(leave->Object());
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
    Ptr<CarData> car = Owned(model);
    if (!car) co_return co_await OnClickLeave();
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::CLAIM);
    Ref<ClaimPlaceController> place = ClaimPlaceController::Instance();
    place->SpawnCar(car);
    OrbitCamera::Current()->Show(*place->Car()->sceneObject, place->Car()->Size());
    Flight().SetTimeAndPause(0);

    context->Car = CarInfoContext::Of(*car);
    context->FirstText = LocalizationManager::Get("new_car_claimed");
    context->LastText = LocalizationManager::Get("tap_to_garage");
    context->FactsOpacity = 1;
    context->HasFacts = true;
    context->IsTold = false;
    auto* audio = AudioController::Instance();
    audio->SwitchToMusicState(AudioController::MusicState::Silence);
    SetInit(true);
    co_await SplashScreenController::Instance()->Hide();

    audio->StartPlay(true, "jingle_win");
    place->Car()->SetEngine(true);
    context->IsReady = true;
    co_await Seconds(1);
    Started<> drive = place->StartTask(place->Animation());
    Flight().PlayPath();
    StartTask(FadeFacts());
    co_await Seconds(Flight().Duration());
    OrbitCamera::Current()->RotateToTypeId("claim", false, true);
    context->IsTold = true;
    co_await drive;
}

Task<> CarClaimController::FadeFacts() {
    std::function<void(float)> fade = [this](float share) { context->FactsOpacity = 1 - share; };
    co_await CoroutineUtils::DoWithUpdate(1, fade);
    context->HasFacts = false;
}

Task<> CarClaimController::OnClickLeave() {
    if (isClosing) co_return;
    isClosing = true;
    auto* ui = UiController::Instance();
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    bool isFirst = User().Cars.Count() < 2;
    ui->ShowScreen(!Owned(model) ? ScreenType::Map
                   : isFirst     ? ScreenType::TutorialFirstClaimCar
                                 : ScreenType::CarUpgradeCards,
                   {}, false);
}

}  // namespace Game
