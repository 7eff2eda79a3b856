#include "game/minigames/DonutsScreenController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/hub/MapSceneManager.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/presentation/AudioController.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(DonutsScreenContext, DonutsCurrent, DonutsMax, Speed)
FIELDS(DonutsScreenController, tachometer, pedalImage, fillerGood, fillerNormal, prizeProgress, gameUi)
HANDLERS(DonutsScreenController, OnPauseClick)
FIELDS(DonutsResultController)

namespace {
DonutsMinigameController& Minigame() { return *DonutsMinigameController::Instance(); }
}  // namespace

void DonutsScreenController::Initialize(const ScreenData&) {
    context = ContextOf<DonutsScreenContext>(Object());
    context->DonutsCurrent = 1;
    context->DonutsMax = data.toWin;
    StartTask(Show());
}
void DonutsScreenController::OnEnabled() {
    EventManager::AddEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                   {this, &DonutsScreenController::OnPhaseChanged});
}
void DonutsScreenController::OnDisabled() {
    EventManager::RemoveEventListener(RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                                      {this, &DonutsScreenController::OnPhaseChanged});
}
void DonutsScreenController::OnDestroyed() { ApplicationManager::ResetTimeDefaults(); }

Task<> DonutsScreenController::Show() {
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::DONUTS);
    Minigame().Initialize(UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile), data);
    gameUi->Object().SetActive(false);
    SetInit(true);
    AudioController::Instance()->SwitchToMusicState(AudioController::MusicState::Race);
    Started<> hidden = SplashScreenController::Instance()->Hide();
    co_await hidden;
    UserProfileExtensions::UpdateAchievementsDeltaProgress(*GlobalData::UserProfile->UserProfileData,
                                                           MissionsIdsConstants::DONUTS, 1);
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    Minigame().SetPhase(RacePhase::StartAnimation);
    co_await Fade(true);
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

void DonutsScreenController::OnFrame() {
    const DonutsCarControl* control = IsInit() ? Minigame().GetDonutsCarControl() : nullptr;
    if (!control) return;
    int done = Minigame().Donuts();
    context->DonutsCurrent = std::min(done + 1, data.toWin);
    context->Speed = static_cast<int>(control->Speed());
    prizeProgress->SetFill(done >= data.toWin ? 1 : Minigame().DonutProgress());
    ShowNeedle(*control);
    if (Minigame().IsWon() && Minigame().Phase() == RacePhase::Go) Minigame().SetPhase(RacePhase::AfterFinish);
}

void DonutsScreenController::ShowNeedle(const DonutsCarControl& control) {
    constexpr float LeastShown = 72, PedalSpeed = 3;
    auto show = [](Image& arc, Range range) {
        arc.Object().SetLocalEuler({0, 0, -range.min});
        arc.SetFill((range.max - range.min) / 360);
    };
    show(*fillerGood, control.speedRangeIncrease);
    show(*fillerNormal, control.speedRangeStable());
    tachometer->SetLocalEuler({0, 0, -std::max(control.tachometerAngle, LeastShown)});
    float wanted = control.IsHeld() ? 0.8f : 1;
    float height = MoveTowards(pedalImage->LocalScale().y, wanted, PedalSpeed * Time::Delta());
    pedalImage->SetLocalScale({1, height, 1});
}

// -------------------------------------------------------------------------------------------------------- pause,
// result

void DonutsScreenController::OnPauseClick() {
    if (IsInit() && IsRunning() && !ApplicationManager::IsPaused()) StartTask(ShowPauseDialog());
}
void DonutsScreenController::OnPause(bool paused) {
    if (paused) OnPauseClick();
}
Task<> DonutsScreenController::ShowPauseDialog() {
    Minigame().Pause();
    auto dialog = UiController::Instance()->ShowDialog("Pause");
    co_await dialog->Wait();
    Minigame().Unpause();
    if (!dialog->Result && IsRunning()) Minigame().SetPhase(RacePhase::AfterFinish);
}

void DonutsScreenController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::AfterFinish) StartTask(ShowResultDialog());
}

Task<> DonutsScreenController::ShowResultDialog() {
    const bool isWon = Minigame().IsWon();
    AudioController::Instance()->StartPlay(true, isWon ? "jingle_win" : "jingle_loose");
    RaceData race{.Origin = RaceOrigin::Donuts};
    race.Members.push_back(
        RaceMember::Make(UserProfileExtensions::GetActiveCar(*GlobalData::UserProfile), RaceMemberType::Player));
    RaceFigures figures{.isWon = isWon, .isFinished = true};
    RaceBooking::Book(race, figures);
    co_await Fade(false);
    auto dialog = UiController::Instance()->ShowDialog(isWon ? "DonutsWin" : "DonutsLoose");
    co_await dialog->Wait();
    Started<> covered = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await covered;
    Minigame().DestroyCar();
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
}

}  // namespace Game
