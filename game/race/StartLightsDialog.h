#pragma once

#include "game/car/RaceKeys.h"
#include "game/race/RaceStartLightsController.h"
#include "game/ui/DialogController.h"

namespace Game {

class RacePhaseChangedEvent;

// The start of a race that begins standing: waits for the player, then the lights count down, and all green begins the
// race. Closes with true when the car is off, with false after a false start. A race that the player leaves before
// never starts.
class StartLightsDialog : public DialogController {
public:
    Ref<RaceStartLightsController> raceStartLights;
    Ref<SceneObject> touchHint, keyHint;  // what to do, for who uses fingers and who uses keys
    Ref<SceneObject> padHint;             // where a gamepad's buttons have other names

    virtual bool IsPlayerReady() { return keys.AnyWentDown(); }  // for the countdown; ask it in every frame
    virtual void StartCountdown();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override { ShowHint(); }
    TYPE_OF(StartLightsDialog, DialogController)

protected:
    virtual void OnPhaseChanged(const RacePhaseChangedEvent& event);
    virtual void OnAllGreen();
    RaceKeys keys;
    bool isActive = false, isGoodToGo = false;  // counts down, or did; all lights are green

private:
    void ShowHint();
};

}  // namespace Game
