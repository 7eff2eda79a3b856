#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/car/RacePhase.h"
#include "game/race/TachometerController.h"
#include "game/rules/Challenges.h"
#include "game/rules/MinigameData.h"
#include "game/rules/RaceBooking.h"
#include "game/ui/ScreenController.h"

namespace Game {

class BrakeRaceCarControl;

class BrakeMinigameScreenContext : public Context {
public:
    Property<bool> IsRaceUiVisible;          // from the launch to the end
    Property<bool> IsVisibleGrayBackground;  // behind the result
    Property<std::string> Goal;
    TYPE_OF(BrakeMinigameScreenContext, Context)
};

// A brake race, from its track to its result: two pedals and the time that is left.
class BrakeRaceScreenController : public ScreenController {
public:
    Ref<CanvasGroup> pedals, content;
    Ref<TachometerController> tachometer;
    Ref<Label> timerText;
    Ref<Image> pedalImage, pedalBrakeImage;
    float pedalScaleSpeed = 3, pedalBrakeScaleSpeed = 3;          // a second
    Vector3 pedalScale{1, 0.8f, 1}, pedalBrakeScale{1, 0.8f, 1};  // of a pedal that is pressed

    void Initialize(const ScreenData& data) override;
    void OnGasDown() { isGasPressed = true; }
    void OnGasUp() { isGasPressed = false; }
    void OnBrakeDown() { isBrakePressed = true; }
    void OnBrakeUp() { isBrakePressed = false; }
    void OnPauseButton();

    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroyed() override;
    TYPE_OF(BrakeRaceScreenController, ScreenController)

private:
    Task<> Begin();
    void ShowGoal();
    Task<> ShowContent();
    Task<> ShowPauseDialog();
    void Book();
    Task<> EndRace();
    std::string WhyLost() const;
    Task<> ShowResult();
    Task<> Leave();
    void Finish();
    void OnStartLightsGoHandler();
    void OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event);
    void PressPedals();

    Ptr<BrakeMinigameScreenContext> context;
    BrakeRacesData data;
    Ref<BrakeRaceCarControl> player;
    bool isGasPressed = false, isBrakePressed = false;
    bool isFinished = false, isRaceCanceled = false;
    RaceFigures driven;         // until it was decided
    std::string whyLost;        // then; a text key
    Challenges::Prizes prizes;  // of a won challenge
};

}  // namespace Game
