#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Image.h"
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
    Property<int> Speed;
    TYPE_OF(DonutsScreenContext, Context)
};

class DonutsScreenController : public ScreenController {
public:
    Ref<SceneObject> tachometer, pedalImage;
    Ref<Image> fillerGood, fillerNormal, prizeProgress;
    Ref<CanvasGroup> gameUi;

    void Initialize(const ScreenData& data) override;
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
    void ShowNeedle(const DonutsCarControl& control);
    bool IsRunning() const;
    Ptr<DonutsScreenContext> context;
    DonutsData data;
};

class DonutsResultController : public DialogController {  // "DonutsWin" and "DonutsLoose"
public:
    TYPE_OF(DonutsResultController, DialogController)
};

}  // namespace Game
