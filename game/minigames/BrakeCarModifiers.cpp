#include "game/minigames/BrakeCarModifiers.h"

#include <algorithm>

#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"

namespace Game {

void StartBrakePlayerCarModifier::OnStart() {
    StartStandingPlayerCarModifier::OnStart();
    carControl->isCalcPhysics = false;
}
// The track is short: the share of it that others roll would be a few centimetres.
float StartBrakePlayerCarModifier::TrajectoryDiffTime() const {
    constexpr float Metres = 2.5f;
    return std::min(Metres / carControl->Trajectory->Distance(), carControl->startTime);
}

void PostStartStandingBrakePlayerCarModifier::OnStart() {
    PostStartStandingPlayerCarModifier::OnStart();
    duration = std::min(carControl->startSlipTime, carControl->startWobbleTimeMax);
}

void FalseStartBrakeLooseCarModifier::OnStop() {
    FinishPlayerSecondCarModifier::OnStop();
    RaceRun::Current()->SetPhase(RacePhase::AfterFinish);
}

}  // namespace Game
