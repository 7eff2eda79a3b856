#include "game/minigames/BrakeCarModifiers.h"

#include <algorithm>

#include "game/car/RaceRun.h"

namespace Game {

void StartBrakePlayerCarModifier::OnStart() {
    StartStandingPlayerCarModifier::OnStart();
    carControl->isCalcPhysics = false;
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
