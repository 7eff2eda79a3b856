#include "game/minigames/DonutsScreenController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/ui/Canvas.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/GameTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/minigames/ChallengePrizes.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/MapSceneManager.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/KeyButton.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(DonutsScreenContext, DonutsCurrent, DonutsMax, Donuts, Speed, SpeedProgress, PrizeTimer, Title, Hint, CanStart)
FIELDS(DonutsScreenController, tachometer, pedalImage, fillerGood, fillerNormal, prizeProgress, gameUi,
       currentDonutAnimator)
HANDLERS(DonutsScreenController, OnPauseClick, StartHandler, OnReturnHandler)
FIELDS(DonutsWinController)
FIELDS(DonutsLooseContext, Description, Reason)
FIELDS(DonutsLooseController)

namespace {
DonutsMinigameController& Minigame() { return *DonutsMinigameController::Instance(); }
}  // namespace

void DonutsScreenController::Initialize(const ScreenData& of) {
    auto given = ScreenDataAs<Ptr<DonutsData>>(of);
    if (given) data = *given;
    data.startMinigameNow = given && given->startMinigameNow;
    if (!data.car) data.car = UserProfileExtensions::GetActiveCar(User());
    context = ContextOf<DonutsScreenContext>(Object());
    context->DonutsMax = data.toWin;
    StartTask(Show());
}

void DonutsScreenController::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &DonutsScreenController::OnPhaseChanged);
    InvokeRepeating(&DonutsScreenController::UpdateTimer, 0, 1);
    if (!IsInit()) return;
    if (Minigame().Phase() > RacePhase::Init && Minigame().Phase() != RacePhase::Steady)
        SplashScreenController::Instance()->Hide();
    else {  // whatever lay above it has taken its stage
        data.startMinigameNow = false;
        StartTask(Show());
    }
}
void DonutsScreenController::OnDisabled() { CancelInvoke(); }
void DonutsScreenController::OnDestroyed() {
    if (DonutsMinigameController::IsInstantiated()) Minigame().DestroyCar();
    GameTime::ResetTimeDefaults();
}

Task<> DonutsScreenController::Show() {
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::DONUTS);
    Minigame().Initialize(data.car, data);
    context->DonutsCurrent = 1;
    context->CanStart = !data.startMinigameNow;
    gameUi->Object().SetActive(false);
    co_await NextFrame();  // what was built begins
    SceneRenderer::Warm(Minigame().Player()->sceneObject.Get());
    SetInit(true);
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Race);
    AudioController::Instance()->StartPlay(true, "UI/3331");
    co_await SplashScreenController::Instance()->Hide();
    if (data.startMinigameNow) co_await StartHandler();
}

Task<> DonutsScreenController::StartHandler() {
    if (Minigame().Phase() != RacePhase::Steady) co_return;
    context->CanStart = false;
    UserProfileExtensions::UpdateAchievementsDeltaProgress(Profile(), MissionsIdsConstants::DONUTS, 1);
    SaveGame();
    Minigame().SetPhase(RacePhase::StartAnimation);
    if (Input::IsHidden()) OnPauseClick();  // since it was loaded, when no pause was possible
    co_await Fade(true);
}

void DonutsScreenController::OnReturnHandler() {
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_RACES_NEED);
    UiController::Instance()->ShowScreen(ScreenType::Map);
}

Task<> DonutsScreenController::Fade(bool in) {
    constexpr float Duration = 0.3f;
    gameUi->Object().SetActive(true);
    std::function<void(float)> fade = [this, in](float share) { gameUi->SetAlpha(in ? share : 1 - share); };
    co_await CoroutineUtils::DoWithUpdate(Duration, fade);
    gameUi->Object().SetActive(in);
}

// -------------------------------------------------------------------------------------------------------- every frame

bool DonutsScreenController::IsRunning() const {
    return Minigame().Phase() == RacePhase::StartAnimation || Minigame().Phase() == RacePhase::Go;
}

void DonutsScreenController::UpdateTimer() {
    context->PrizeTimer = TimeUtils::ToTimerString(GameDateTime::GetNextDayResetTimer());
}

void DonutsScreenController::OnFrame() {
    constexpr float SmallestCircle = 1.5f;  // metres
    const DonutsCarControl* control = IsInit() ? Minigame().GetDonutsCarControl() : nullptr;
    if (!control) return;
    const int done = Minigame().Donuts();
    if (done > context->Donuts && done < data.toWin) {
        context->DonutsCurrent = done + 1;
        if (currentDonutAnimator) currentDonutAnimator->Play("Appear");
    }
    context->Donuts = done;
    context->Speed = static_cast<int>(control->Speed());
    context->SpeedProgress = Clamp01(control->Speed() / (300 / SmallestCircle));
    prizeProgress->SetFill(done >= data.toWin ? 1 : Minigame().DonutProgress());
    ShowNeedle(*control);
    ShowTexts(control->drive);
    if (Minigame().IsWon() && Minigame().Phase() == RacePhase::Go) Minigame().SetPhase(RacePhase::AfterFinish);
}

void DonutsScreenController::ShowTexts(const DonutsDrive& drive) {
    context->Title =
        LocalizationManager::Get(data.type == DonutsType::TwoPoints ? "eight_minigame" : "donuts_minigame");
    if (!IsRunning()) return;
    const char* hint = Input::Means() == InputMeans::Keyboard ? "donuts_tap_key" : "donuts_tap";
    if (Minigame().Phase() == RacePhase::Go) {
        if (drive.tachometerAngle < drive.speedRangeIncrease.min)
            hint = "donuts_more_gas";
        else if (drive.tachometerAngle > drive.speedRangeIncrease.max && !GameTime::IsPaused())  // gas ends the pause
            hint = "donuts_less_gas";
    }
    context->Hint = LocalizationManager::Get(hint);
}

void DonutsScreenController::ShowNeedle(const DonutsCarControl& control) {
    constexpr float LeastShown = 72, PedalSpeed = 3;
    auto show = [](Image& arc, Range range) {
        arc.Object().SetLocalEuler({0, 0, -range.min});
        arc.SetFill((range.max - range.min) / 360);
    };
    show(*fillerGood, control.drive.speedRangeIncrease);
    show(*fillerNormal, control.drive.speedRangeStable());
    tachometer->SetLocalEuler({0, 0, -std::max(control.drive.tachometerAngle, LeastShown)});
    float wanted = control.IsHeld() ? 0.8f : 1;
    float height = MoveTowards(pedalImage->LocalScale().y, wanted, PedalSpeed * Time::Delta());
    pedalImage->SetLocalScale({1, height, 1});
}

// ------------------------------------------------------------------------------------------------------ pause, result

void DonutsScreenController::OnPauseClick() {
    if (IsInit() && IsRunning() && !GameTime::IsPaused()) StartTask(ShowPauseDialog());
}
void DonutsScreenController::OnPause(bool paused) {
    if (paused) OnPauseClick();
}
Task<> DonutsScreenController::ShowPauseDialog() {
    Minigame().Pause();
    auto dialog = UiController::Instance()->ShowDialog("Pause");
    co_await dialog->Wait();
    if (dialog->Result && Minigame().Phase() == RacePhase::Go) {  // it goes on once he gives gas again
        co_await NextFrame();                                     // the key that closed the dialog gives none
        co_await Until(Keys::AnyWentDown);
        const bool isPause = Keys::WentDown(Key::Escape) || Keys::WentDown(Key::PadStart);
        if (isPause) co_return co_await ShowPauseDialog();
    }
    Minigame().Unpause();
    if (!dialog->Result && IsRunning()) Minigame().Cancel();
}

void DonutsScreenController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Go && currentDonutAnimator) currentDonutAnimator->Play("Appear");
    if (event.Phase == RacePhase::AfterFinish) StartTask(ShowResultDialog());
}

Task<> DonutsScreenController::ShowResultDialog() {
    const bool isWon = Minigame().IsWon();
    const DonutsDrive::End reason = Minigame().GetDonutsCarControl()->HowItEnded();
    AudioController::Instance()->PlayResult(isWon);
    RaceFigures figures{.isWon = isWon, .isFinished = true};
    RaceBooking::Book(Minigame().Description(), figures);
    Challenges::Prizes prizes;
    if (isWon && data.isChallenge) prizes = Challenges::Win(data.id);

    co_await Fade(false);
    KeyButton::Answer();  // who gives gas by a key goes on for a moment: that isn't meant for the result
    if (isWon) {
        auto dialog = UiController::Instance()->ShowDialog<DonutsWinController>("DonutsWin");
        co_await dialog->Wait();
    } else {
        auto dialog = UiController::Instance()->ShowDialog<DonutsLooseController>("DonutsLoose");
        dialog->Initialize(reason);
        co_await dialog->Wait();
    }
    co_await ShowChallengePrizes(prizes);
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    Minigame().DestroyCar();
    EventManager::DispatchEvent(EventTypeConstants::MAP_KEEP_TAB_OPEN);
    UiController::Instance()->ShowScreen(ScreenType::Map);
}

void DonutsLooseController::Initialize(DonutsDrive::End reason) {
    using enum DonutsDrive::End;
    const char* key = reason == LetGo          ? "donuts_lost_let_go"
                      : reason == TooMuchGas   ? "donuts_lost_too_much"
                      : reason == TooLittleGas ? "donuts_lost_too_little"
                                               : "donuts_left";
    ContextOf<DonutsLooseContext>(Object())->Reason = LocalizationManager::Get(key);
}

}  // namespace Game
