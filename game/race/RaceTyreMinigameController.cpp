#include "game/race/RaceTyreMinigameController.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/input/Device.h"
#include "engine/input/Input.h"
#include "engine/input/Touches.h"
#include "game/car/CarControl.h"
#include "game/car/StartCarModifiers.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

FIELDS(RaceTyreMinigameController, FirstGroup, SecondGroup, SwipeHint, progressBar, way, wayText)
HANDLERS(RaceTyreMinigameController, StartGame, SkipGame)

void RaceTyreMinigameController::OnCreated() {
    SecondGroup->Object().SetActive(false);
    offer = StartTask(Fade(FirstGroup, true));
}
void RaceTyreMinigameController::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &RaceTyreMinigameController::OnPhaseChanged);
}
// The race begins anew, or the player left it.
void RaceTyreMinigameController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase != RacePhase::StartAnimation && event.Phase != RacePhase::FinishStarted) return;
    StopAllTasks();
    Close(false);
}

Task<> RaceTyreMinigameController::Fade(Ref<CanvasGroup> group, bool in) {
    group->Object().SetActive(true);
    std::function<void(float)> fade = [group, in](float share) { group->SetAlpha(in ? share : 1 - share); };
    co_await CoroutineUtils::DoWithUpdate(FADEOUT_TIME, fade);
    group->Object().SetActive(in);
}

void RaceTyreMinigameController::OnFrame() {
    constexpr float FullRPM = 200;
    CarControl& car = *RaceController::Instance()->PlayerCar()->controlComp;
    if (!startDragPlayerCarModifier) startDragPlayerCarModifier = car.GetCarModifier<StartDragPlayerCarModifier>();
    percent += Time::Delta() * startDragPlayerCarModifier->WheelRPM() * ACCUMULATION_SPEED / FullRPM;
    progressBar->Fill(percent);
    constexpr const char* Texts[] = {"tyres_way", "tyres_way_key", "tyres_way_pad"};  // by means
    wayText->SetText(LocalizationManager::Get(Texts[static_cast<size_t>(Input::Means())]));
    const bool counts = isListening && !GameTime::IsPaused();
    FollowFingers(counts);
    if (counts && (Keys::WentDown(desiredKey) || Keys::WentDown(desiredPadKey)))
        startDragPlayerCarModifier->AddWheelRPM();
}

void RaceTyreMinigameController::StartGame() {
    constexpr struct {
        Vector2 way;
        float turn;
        Engine::Key key, padKey;
    } Ways[] = {{{-1, 0}, 270, Key::Left, Key::PadLeft},
                {{1, 0}, 90, Key::Right, Key::PadRight},
                {{0, 1}, 180, Key::Up, Key::PadUp},
                {{0, -1}, 0, Key::Down, Key::PadDown}};
    if (isStarted) return;
    isStarted = isListening = true;
    RaceController::Instance()->PlayerCar()->Dispatch(GearShiftPlayEvent(0.15f, 0.3f));
    StartTask(Fade(SecondGroup, true));
    offer.Stop();
    StartTask(Fade(FirstGroup, false));
    auto& way = Ways[Random::Range(0, 4)];
    desired = way.way;
    desiredKey = way.key;
    desiredPadKey = way.padKey;
    SwipeHint->Object().SetLocalEuler({0, 0, way.turn});
    SwipeHint->SetBool("visible", true);
}
void RaceTyreMinigameController::SkipGame() { isSkipped = !isStarted; }

// Who rubs to and fro never lifts his finger: a swipe ends where he turns, too.
void RaceTyreMinigameController::FollowFingers(bool counts) {
    constexpr float Shortest = 0.05f;  // of the screen's height
    for (const Touch& touch : Touches::All()) {
        if (touch.isWheel) continue;
        Vector2& began = fingersBegan[static_cast<size_t>(touch.finger)];
        if (touch.phase == TouchPhase::Began) began = touch.position - touch.delta;
        const bool turns = glm::dot(touch.delta, desired) < 0;
        if (!turns && touch.phase != TouchPhase::Ended) continue;
        const Vector2 end = turns ? touch.position - touch.delta : touch.position;
        if (counts && Distance(end, began) > Shortest * Device::ScreenSize().y) OnSwipe(end - began);
        began = touch.position;
    }
}
void RaceTyreMinigameController::OnSwipe(Vector2 delta) {
    float along = delta.x * desired.x + delta.y * desired.y;
    float across = std::abs(delta.x * desired.y) + std::abs(delta.y * desired.x);
    if (along > across) startDragPlayerCarModifier->AddWheelRPM();
}

void RaceTyreMinigameController::EndGame() {
    float addition = ConfigurationsExtensions::GetConstantFloat("dragMinigameAddon");
    RaceController::Instance()->PlayerCar()->controlComp->carParams->grip += percent * addition;
    isListening = false;
    SwipeHint->Object().SetActive(false);
    way->SetActive(false);  // who went on wiping would begin the countdown
}

void RaceTyreMinigameController::Hide() { StartTask(HideAndClose()); }
Task<> RaceTyreMinigameController::HideAndClose() {
    Ref<CanvasGroup> shown = isStarted ? SecondGroup : FirstGroup;
    co_await Fade(shown, false);
    Close(false);
}

}  // namespace Game
