#include "game/progression/TutorialUi.h"

#include "engine/core/Time.h"
#include "engine/input/Keys.h"
#include "engine/ui/Animator.h"
#include "engine/ui/Canvas.h"
#include "game/car/CarInput.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/EventManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TutorialUi)
HANDLERS(TutorialUi, OnAppearAnimationFinished, OnHideAnimationFinished)
FIELDS(NitroTutorial)
FIELDS(SideTutorial, isLeft)
FIELDS(DriftTutorial)
FIELDS(DriftHoldTutorial)
FIELDS(LeftTurnTutorial)
FIELDS(RaceTutorial1)

void TutorialUi::OnCreated() {
    animator = FindInChildren<Animator>();
    input = RaceController::Instance()->PlayerCar()->inputComp;
    group = Object().Add<CanvasGroup>();
}
void TutorialUi::OnEnabled() {
    animator->SetBool("visible", true);
    RaceController::Instance()->Pause();
}
void TutorialUi::OnFrame() {
    auto* race = UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race);
    if (race && race->IsOver()) return Object().Destroy();  // left by the pause
    const bool isPaused = race && race->IsPauseShown();
    if (!isHidden && input && !isPaused) {
        input->UpdateInput();  // which rests during a pause
        if (IsDone()) {
            Hide();
            input->ApplyInput();  // at once: a key that went down is no news in the next frame
        }
    }
    // It lies above all dialogs, and who does already what it asks for would only see it flash.
    group->SetAlpha(isPaused || (isHidden && !isShown) ? 0 : 1);
}
void TutorialUi::Hide() {
    isHidden = true;
    animator->SetBool("visible", false);
    RaceController::Instance()->Unpause();
}

// Who takes the key for the gas holds it all the time: that counts once the hint could be read.
bool NitroTutorial::IsDone() {
    constexpr float Readable = 1.5f;  // seconds
    shownTime += Time::RealDelta();
    if (shownTime > Readable && StandaloneInputModule::AsksForNitro(Keys::IsHeld)) input->isNitro = true;
    return input->isNitro || RaceController::Instance()->PlayerCar()->controlComp->isNitro;
}

bool SideTutorial::IsSteered() {
    // Of two thumbs the first one steers: one that still rests on the other side would keep the hint waiting.
    if (isLeft ? input->isRight() : input->isLeft()) input->IgnoreFingers(!isLeft);
    return isLeft ? input->isLeft() : input->isRight();
}

const char* DriftTutorial::Request() const {
    return isLeft ? EventTypeConstants::DRIFT_LEFT : EventTypeConstants::DRIFT_RIGHT;
}
void DriftTutorial::OnEnabled() {
    TutorialUi::OnEnabled();
    Listen(*RaceController::Instance()->PlayerCar(), Request(), &DriftTutorial::OnRequest);
}
// Who pressed a moment before the hint holds the keys still: for the input that is no new drift, for the hint it is
// one.
bool DriftTutorial::IsDone() {
    bool& request = isLeft ? input->isDriftLeft : input->isDriftRight;
    request = request || StandaloneInputModule::AsksForDrift(isLeft, Keys::IsHeld);
    return isAsked || request;
}

bool DriftHoldTutorial::IsDone() {
    if (!IsSteered() && !DriftTutorial::IsDone()) return false;
    (isLeft ? input->isDriftLeft : input->isDriftRight) = true;
    return true;
}
bool LeftTurnTutorial::IsDone() {
    if (!IsSteered()) return false;
    input->isDriftLeft = input->isDriftRight = false;
    return true;
}

void RaceTutorial1::OnCreated() { animator = FindInChildren<Animator>(); }
void RaceTutorial1::OnEnabled() { animator->SetBool("visible", true); }
void RaceTutorial1::OnFrame() {
    if (IsDone()) Hide();
}
void RaceTutorial1::Hide() { animator->SetBool("visible", false); }
bool RaceTutorial1::IsDone() { return Keys::AnyHeld(); }

}  // namespace Game
