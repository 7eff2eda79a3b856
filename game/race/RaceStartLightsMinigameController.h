#pragma once

#include "game/race/StartLightsDialog.h"

namespace Game {

// The start: press GO as soon as all lights are green. It counts from the first lamp on, for a finger that comes down
// after it: the second half of a double tap on "ready" is no false start.
class RaceStartLightsMinigameController : public StartLightsDialog {
public:
    Ref<SceneObject> TapToBegin, GoButton, GoWhen;

    void Init(bool booster) { perfectStartBooster = booster; }  // the booster presses GO by itself
    void StartCountdown() override;
    void GoButtonHandler();

    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(RaceStartLightsMinigameController, StartLightsDialog)

protected:
    void OnAllGreen() override;

private:
    Task<> EndFalseStart();
    bool perfectStartBooster = false;
};

}  // namespace Game
