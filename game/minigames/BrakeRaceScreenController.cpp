#include "game/minigames/BrakeRaceScreenController.h"

#include <algorithm>
#include <initializer_list>

#include "engine/core/Time.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/input/Keys.h"
#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"
#include "game/minigames/BrakeStartLightsMinigameController.h"
#include "game/minigames/ChallengePrizes.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/BlurVig.h"
#include "game/presentation/MapSceneManager.h"
#include "game/race/RaceExit.h"
#include "game/race/RaceLooseController.h"
#include "game/race/RaceTexts.h"
#include "game/race/RaceWinController.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(BrakeMinigameScreenContext, IsRaceUiVisible, IsVisibleGrayBackground, Goal)
FIELDS(BrakeRaceScreenController, pedals, content, tachometer, timerText, pedalImage, pedalBrakeImage, pedalScaleSpeed,
       pedalScale, pedalBrakeScaleSpeed, pedalBrakeScale)
HANDLERS(BrakeRaceScreenController, OnGasDown, OnGasUp, OnBrakeDown, OnBrakeUp, OnPauseButton)

namespace {

BrakeRaceController& Race() { return *BrakeRaceController::Instance(); }

}  // namespace

void BrakeRaceScreenController::Initialize(const ScreenData& given) {
    if (auto run = ScreenDataAs<Ptr<BrakeRacesData>>(given)) data = *run;
    if (!data.car) data.car = UserProfileExtensions::GetActiveCar(User());
    context = ContextOf<BrakeMinigameScreenContext>(Object());
    ShowGoal();
    Listen(EventManager::Instance(), EventTypeConstants::LOCALIZATION_CHANGED, &BrakeRaceScreenController::ShowGoal);
    Listen(EventManager::Instance(), EventTypeConstants::START_LIGHTS_GO,
           &BrakeRaceScreenController::OnStartLightsGoHandler);
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &BrakeRaceScreenController::OnRacePhaseChagedHandler);
    StartTask(Begin());
}
void BrakeRaceScreenController::ShowGoal() { context->Goal = RaceTexts::ToLocalizationBrakeGoal(data.toWin); }
void BrakeRaceScreenController::OnDestroyed() { GameTime::ResetTimeDefaults(); }

Task<> BrakeRaceScreenController::Begin() {
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::BRAKE_MINIGAME);
    Race().Initialize(data.toWin, data.car);
    player = Race().PlayerControl();
    tachometer->player = *player;
    co_await NextFrame();                 // what was built begins
    BlurVig::Of(*Camera::Main()).Warm();  // for the result
    SceneRenderer::Warm(Race().Player()->sceneObject.Get());
    SetInit(true);
    Race().SetPhase(RacePhase::StartAnimation);
    co_await SplashScreenController::Instance()->Hide();
}

// -------------------------------------------------------------------------------------------------------- every frame

void BrakeRaceScreenController::OnFrame() {
    PressPedals();
    if (!context->IsRaceUiVisible) return;
    timerText->SetText(RaceTexts::ToTimeLeft(Race().timer()));
}

void BrakeRaceScreenController::PressPedals() {
    auto isHeld = [](std::initializer_list<Engine::Key> keys) { return std::ranges::any_of(keys, Keys::IsHeld); };
    const bool gas = isGasPressed || isHeld({Key::Up, Key::W, Key::PadUp, Key::PadA});
    const bool brake = isBrakePressed || isHeld({Key::Down, Key::S, Key::Space, Key::PadDown, Key::PadB});
    auto press = [](Image& pedal, Vector3 scale, float speed) {
        pedal.Object().SetLocalScale(MoveTowards(pedal.Object().LocalScale(), scale, speed * Time::Delta()));
    };
    press(*pedalImage, gas ? pedalScale : Vector3(1), pedalScaleSpeed);
    press(*pedalBrakeImage, brake ? pedalBrakeScale : Vector3(1), pedalBrakeScaleSpeed);
    if (!player || player->isFinished) return;
    player->requestedAccelerate = gas;
    player->requestedBrake = brake;
}

void BrakeRaceScreenController::OnStartLightsGoHandler() {
    context->IsRaceUiVisible = true;
    if (auto* lights = Scenes::FindFirst<BrakeStartLightsMinigameController>())
        tachometer->ContinueFrom(lights->RpmArrowAngleAnimated());
    content->SetAlpha(0);
    StartTask(ShowContent());
}
Task<> BrakeRaceScreenController::ShowContent() {
    constexpr float Duration = 0.5f;
    std::function<void(float)> fade = [this](float share) { content->SetAlpha(share); };
    co_await CoroutineUtils::DoWithUpdate(Duration, fade);
}

void BrakeRaceScreenController::OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::FinishStarted) {
        Book();
        context->IsRaceUiVisible = false;
    }
    if (event.Phase == RacePhase::FinishEndedWin || event.Phase == RacePhase::FinishEndedLose) Finish();
}

// --------------------------------------------------------------------------------------------------------------- pause

void BrakeRaceScreenController::OnPauseButton() {
    if (IsInit() && !isFinished && !GameTime::IsPaused()) StartTask(ShowPauseDialog());
}
void BrakeRaceScreenController::OnPause(bool paused) {
    if (paused) OnPauseButton();
}
Task<> BrakeRaceScreenController::ShowPauseDialog() {
    Race().Pause();
    auto dialog = UiController::Instance()->ShowDialog("Pause");
    co_await dialog->Wait();
    Race().Unpause();
    if (dialog->Result || isFinished) co_return;
    isRaceCanceled = !Race().IsDecided();
    Race().Cancel();
    Finish();
}

// -------------------------------------------------------------------------------------------------------------- result

void BrakeRaceScreenController::Finish() {
    if (std::exchange(isFinished, true)) return;
    GameTime::ResetTimeDefaults();
    StartTask(EndRace());
}

void BrakeRaceScreenController::Book() {
    driven = {.isWon = Race().CheckRaceResult(), .isFinished = !isRaceCanceled};
    whyLost = WhyLost();  // the car rolls on, into the zone or out of it
    if (!isRaceCanceled) driven.seconds = player->finishElapsedTime;
    RaceBooking::Book(Race().Description(), driven);
    if (driven.isWon && data.isChallenge) prizes = Challenges::Win(data.id);
}

Task<> BrakeRaceScreenController::EndRace() {
    context->IsVisibleGrayBackground = true;
    pedals->Object().SetActive(false);
    co_await ShowResult();
    co_await ShowChallengePrizes(prizes);
    co_await Leave();
}

std::string BrakeRaceScreenController::WhyLost() const {
    constexpr float LongSpin = 0.3f;
    const bool isLate = player->controlCoeff > LongSpin && player->Speed() > 0;  // who stands had time enough
    return isRaceCanceled               ? "race_left"
           : player->isFalseStart       ? "false_start"
           : Race().timer() > 0         ? "race_brake_too_far"
           : player->isInFinishCollider ? "race_brake_rolling"
           : isLate                     ? "race_brake_spun"
                                        : "race_brake_too_short";
}

Task<> BrakeRaceScreenController::ShowResult() {
    auto* ui = UiController::Instance();
    Ptr<RaceData> race = RaceGenerators::GenerateRaceBrake(Race().Player()->carData);  // with the win just counted
    race->Goal.Type = RaceGoalType::TimeLimit;
    race->Goal.AddParameter(0, data.toWin);
    const List<Ptr<Car>> cars{Race().Player()};
    KeyButton::Answer();  // who still presses the brake by a key doesn't mean the result
    if (driven.isWon) {
        auto dialog = ui->ShowDialog<RaceWinController>("RaceWin");
        dialog->Initialize(race, cars);
        co_await dialog->Wait();
    } else {
        auto dialog = ui->ShowDialog<RaceLooseController>("RaceLoose");
        dialog->Initialize(race, cars, driven, {});
        dialog->Explain(whyLost);
        if (data.isChallenge) dialog->Remark("race_brake_retry");
        co_await dialog->Wait();
    }
}

Task<> BrakeRaceScreenController::Leave() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    AudioController::Instance()->StopAll();
    AudioController::Instance()->CleanSounds();  // its jingle, before the next try
    AudioController::Instance()->AudioListenerSetActive(true);
    auto* ui = UiController::Instance();
    if (std::exchange(User().RetryCurrentRace, false)) {
        Race().Restart();
        ui->CloseScreen(*this, false);
        ui->ShowScreen(ScreenType::BrakeMinigame);
    } else
        ui->ShowScreen(RaceExit::Screen(), {}, false);
}

}  // namespace Game
