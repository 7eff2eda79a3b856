#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
#include "engine/ui/ProgressBar.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceEvents.h"
#include "game/race/TachometerController.h"
#include "game/ui/AnimationController.h"

namespace Game {

class NitroActiveEvent;
class NitroCarModifier;

// What the panels of all kinds of races show.
class RaceHudContext : public Context {
public:
    Property<bool> IsUiVisisble;
    Property<int> TrackProgress;      // percent of the way from start to finish
    Property<float> ProgressPlayer;   // the same, 0 to 1
    Property<std::string> WinStatus;  // the clock, or how far the goal is
    Property<int> PlayerPlace;
    Property<std::string> Racers;          // "/5"
    Property<std::string> PlayerDiff;      // metres to the rival that matters
    Property<bool> IsGoodDiff, IsBadDiff;  // the player is first, or is not
    Property<bool> IsChampionshipUI;
    Property<std::string> ChampionshipTime;
    TYPE_OF(RaceHudContext, Context)
};

// Base of the panels over a race. Hidden until the start is over, and again from the finish on.
class RaceHudController : public Component {
public:
    static std::string Clock(float seconds);         // "52.125"
    static float ProgressOf(const CarControl& car);  // 0 at the start, 1 at the finish; may lie outside
    void OnPauseButton();
    void OnCreated() override;
    TYPE_OF(RaceHudController, Component)

protected:
    virtual void OnRaceUiShowHandler() { context->IsUiVisisble = true; }
    static std::string TimeLeft();  // of a time limit
    void ShowProgress();
    void ShowPlace(int place, const CarControl* other);
    void ShowChampionshipTime();

    Ptr<RaceHudContext> context;
    Ref<PlayerCarControl> player;
    Ptr<NitroCarModifier> nitro;

private:
    void OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event);
};

// With a bar of nitro that changes its colour when it is full, and messages about nitro and drifts.
class RaceNitroHudController : public RaceHudController {
public:
    Ref<AnimationCanvasController> chargeText;  // tells that it is full
    float timeAnimation = 1;
    Color nitroColor{1, 1, 1}, superNitroColor{1, 0.7f, 0.2f};
    Ref<Image> nitroIco, nitroProgress;
    Ref<TachometerController> tachometer;
    Ref<SceneObject> content;  // the buttons stand on it

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(RaceNitroHudController, RaceHudController)

protected:
    void UpdateNitro();
    void UpdateDriftNitroMessages();

private:
    enum class Told { Nothing, Drift, Nitro };
    void OnNitroEventHandler(const NitroActiveEvent& event);
    void TurnTo(Color color);
    Task<> AnimateBar(Color color);
    Task<> ShowMessage();

    Ref<ProgressBar> nitroBar;
    bool isSuperNitro = false;
    Started<> colouring;
    Told driftNitroMessageState = Told::Nothing;
};

}  // namespace Game
