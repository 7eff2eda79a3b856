#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Animator.h"
#include "engine/ui/Image.h"
#include "game/minigames/DonutsDrive.h"
#include "game/minigames/DonutsMinigameController.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Engine {
class CanvasGroup;
}

namespace Game {

class RacePhaseChangedEvent;

class DonutsScreenContext : public Context {
public:
    Property<int> DonutsCurrent, DonutsMax;  // the one that is being driven, and how many it takes
    Property<int> Donuts;                    // done
    Property<int> Speed;
    Property<float> SpeedProgress;      // of the fastest on the smallest circle
    Property<std::string> PrizeTimer;   // until the next day begins
    Property<std::string> Title, Hint;  // which form, and what to do right now
    Property<bool> CanStart;            // it waits for a press
    TYPE_OF(DonutsScreenContext, Context)
};

class DonutsScreenController : public ScreenController {
public:
    Ref<SceneObject> tachometer, pedalImage;
    Ref<Image> fillerGood, fillerNormal, prizeProgress;
    Ref<CanvasGroup> gameUi;
    Ref<Animator> currentDonutAnimator;

    void Initialize(const ScreenData& data) override;
    Task<> StartHandler();
    void OnReturnHandler();
    void OnPauseClick();

    void OnEnabled() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDisabled() override;
    void OnDestroyed() override;
    TYPE_OF(DonutsScreenController, ScreenController)

private:
    Task<> Show();
    Task<> Fade(bool in);
    Task<> ShowPauseDialog();
    Task<> ShowResultDialog();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void UpdateTimer();
    void ShowTexts(const DonutsDrive& drive);
    void ShowNeedle(const DonutsCarControl& control);
    bool IsRunning() const;
    Ptr<DonutsScreenContext> context;
    DonutsData data;
};

class DonutsWinController : public DialogController {
public:
    TYPE_OF(DonutsWinController, DialogController)
};

class DonutsLooseContext : public Context {
public:
    Property<std::string> Description;
    Property<std::string> Reason;  // what the player can do better
    TYPE_OF(DonutsLooseContext, Context)
};
class DonutsLooseController : public DialogController {
public:
    void Initialize(DonutsDrive::End reason);
    TYPE_OF(DonutsLooseController, DialogController)
};

}  // namespace Game
