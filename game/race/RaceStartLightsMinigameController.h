#pragma once

#include "game/race/RaceStartLightsController.h"
#include "game/ui/DialogController.h"

namespace Game {

class RacePhaseChangedEvent;

// The start: press GO as soon as all lights are green. Closes with false after a false start.
class RaceStartLightsMinigameController : public DialogController {
public:
    Ref<SceneObject> TapToBegin, GoButton;
    Ref<RaceStartLightsController> raceStartLights;

    void Init(bool booster) { perfectStartBooster = booster; }  // it presses GO by itself
    void StartCountdown();
    void GoButtonHandler();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(RaceStartLightsMinigameController, DialogController)

private:
    void OnAllGreen();
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    Task<> EndFalseStart();
    bool perfectStartBooster = false, isGoodToGo = false, isActive = false;
};

}  // namespace Game
