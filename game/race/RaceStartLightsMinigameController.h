#pragma once

#include "game/race/StartLightsDialog.h"

namespace Game {

// The start: press GO as soon as all lights are green. Any press since the first one turned red is a false start.
class RaceStartLightsMinigameController : public StartLightsDialog {
public:
    Ref<SceneObject> TapToBegin, GoButton, GoWhen;

    void Init(bool booster) { perfectStartBooster = booster; }  // the booster presses GO by itself
    void StartCountdown() override;
    void GoButtonHandler();

    void OnCreated() override;
    TYPE_OF(RaceStartLightsMinigameController, StartLightsDialog)

protected:
    void OnPhaseChanged(const RacePhaseChangedEvent& event) override;
    void OnAllGreen() override;

private:
    Task<> EndFalseStart();
    bool perfectStartBooster = false;
};

}  // namespace Game
