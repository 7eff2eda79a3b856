#pragma once

#include <functional>

#include "game/car/RaceCarControl.h"

namespace Game {

class RacePhaseChangedEvent;

// Drives the player's car, tells the race when it has finished, and keeps count of what he does.
class PlayerCarControl : public RaceCarControl {
public:
    static constexpr float JAMMER_HIT_SPEED = 10;

    float totalNitroLenght = 0;  // metres
    int totalSuperNitroCount = 0;
    float totalNitroSeconds = 0;
    float startedLate = 0;  // seconds after the green light
    // For the panels that show them; each clears what it set.
    std::function<void()> NitroActivated, DriftActivated;

    void InitModifiers() override;
    void ResetParams() override;
    void ActivateDrifting() override;

    void OnCreated() override;
    TYPE_OF(PlayerCarControl, RaceCarControl)

protected:
    float EndOfLane() const override { return 0.99f; }
    float DrivenOffset() const override { return currentTrajectoryOffset; }
    float SteeringStep(float previous) const override;
    float StandingWheelAngle() const override { return wheelAngle; }
    void EnterSpecialTrigger(SceneObject& trigger) override;
    Task<> Nitro() override;

private:
    void OnSlalomObtainedHandler();
    void OnJammingActivatedHandler();
    void OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event);
    void OnStartLightsHandler();
};

}  // namespace Game
