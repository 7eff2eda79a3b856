#pragma once

#include <optional>

#include "game/car/ParrotModifiers.h"
#include "game/car/RaceCarControl.h"

namespace Game {

class RacePhaseChangedEvent;

// Drives a rival, as its replay steers.
class BotCarControl : public RaceCarControl {
public:
    int id = 0;                                     // its place in the race's list of cars
    float startDelay = 0;                           // seconds after the green light
    List<float> checkpoints;                        // on its lane: where it drops one for the player, if at all
    std::optional<List<ParrotPoint>> parrotPoints;  // its trail; none unless it is to be followed

    void InitModifiers() override;
    void CountFinish() override;
    void ActivateDrifting() override { isDrifting = true; }
    void ResetParams() override;
    void Crash();  // knocked out by the player

    void OnCreated() override;
    void OnFixedStep() override;
    TYPE_OF(BotCarControl, RaceCarControl)

protected:
    float EndOfLane() const override { return 1; }
    float DrivenOffset() const override;
    float SteeringStep(float previous) const override;
    float StandingWheelAngle() const override { return 0; }
    bool IsHeldByWalls() const override { return !isKnockedOut; }
    void EnterSpecialTrigger(SceneObject& trigger) override;

private:
    void OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event);
    void StartRace();
    void GenerateCheckpoint();
    Task<> Deactivate();

    bool isKnockedOut = false;
};

}  // namespace Game
