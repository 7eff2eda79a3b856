#pragma once

#include "game/car/FinishCarModifiers.h"
#include "game/car/StartCarModifiers.h"

// What the car of a brake race does by itself: as in any race, on its own short track.
namespace Game {

class StartBrakePlayerCarModifier : public StartStandingPlayerCarModifier {
public:
    using StartStandingPlayerCarModifier::StartStandingPlayerCarModifier;

protected:
    void OnStart() override;
};

// Slip and sway end together, with the shorter one.
class PostStartStandingBrakePlayerCarModifier : public PostStartStandingPlayerCarModifier {
public:
    using PostStartStandingPlayerCarModifier::PostStartStandingPlayerCarModifier;

protected:
    void OnStart() override;
};

// Slides on from where the car is and turns away from the zone.
class FalseStartBrakeLooseCarModifier : public FinishPlayerSecondCarModifier {
public:
    explicit FalseStartBrakeLooseCarModifier(CarControl& carControl)
        : FinishPlayerSecondCarModifier(carControl, 135, 45) {}

protected:
    float StartAnimTime() override { return carControl->trajectoryTime; }
    void ClearRoad() override {}
    void OnStop() override;
};

}  // namespace Game
