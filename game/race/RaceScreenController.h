#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "game/rules/RaceBooking.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

class PlayerCarControl;
class PrizeObtainedEvent;
class RaceEventMessageController;
class RaceMessageEvent;
class RacePhaseChangedEvent;

class RaceScreenContext : public Context {
public:
    Property<bool> IsFinished;
    Property<bool> IsRaceUiVisible;  // from the start's end to the finish
    Property<bool> IsVisibleGrayBackground;
    Property<bool> IsDebug;
    Property<bool> JammerTargetVisible, JammerVisible;
    Property<float> JammingAlpha, JammingProgress;
    TYPE_OF(RaceScreenContext, Context)
};

// A race: opened with its RaceData, it loads the road, has the race built, and stays on top until the race is over and
// its prizes were shown.
class RaceScreenController : public ScreenController {
public:
    Ref<SceneObject> BlackStripes;  // as in the cinema, for the start of drag races
    Ref<SceneObject> memberMarkerParent;
    Ptr<Template> memberMarkerPrefab;  // one for each rival

    void Initialize(const ScreenData& data) override;
    void Finish();  // once
    void CancelRace();
    void OnPauseClick();
    Task<> ShowPauseDialog();
    bool IsPauseShown() const { return pause && pause->IsOpened(); }
    bool IsOver() const { return context->IsFinished; }

    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnDestroyed() override;
    TYPE_OF(RaceScreenController, ScreenController)

private:
    Task<> SetUp();
    void AddMarkers();
    std::string PanelName() const;  // empty for a race without one
    void ShowJammer();
    void OnUiShow();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void OnMessage(const RaceMessageEvent& event);
    void OnSlalom();
    void OnPrize(const PrizeObtainedEvent& event);
    void Say(const std::string& text);

    // The end of the race (RaceEnd.cpp)
    void Book();
    Task<> EndRace();
    RaceFigures Figures() const;
    Task<> ShowResult();
    Task<> ShowTime();
    Task<> ShowRewards(List<ResourceItem> prizes);

    Ptr<RaceData> raceData;
    Ptr<RaceScreenContext> context;
    Ref<RaceEventMessageController> eventLog;
    Ref<PlayerCarControl> player;
    Ref<DialogController> pause;
    List<ResourceItem> additionalPrizesCollected;  // silver and gold from the road
    int chipsCollected = 0;                        // reserved already
    RaceFigures driven;                            // up to the moment that decided the race
    Booked booked;                                 // what these figures have earned
};

class PauseDialogController : public DialogController {  // closes with false when the player leaves the race
public:
    void OnSettingsClick();
    TYPE_OF(PauseDialogController, DialogController)
};

}  // namespace Game
