#include "game/minigames/CarNoddingBrake.h"

#include "engine/core/Time.h"
#include "game/car/CarControl.h"

namespace Game {

FIELDS(CarNoddingBrake)

CarNoddingBrake::CarNoddingBrake() {
    axisXDampening = 10;
    slipAngleWaitMax = -2;
    slipAngleStartMax = -4;
}

float CarNoddingBrake::WaitingPitch() const { return Lerp(0, slipAngleWaitMax, controlComp->startRevs); }
float CarNoddingBrake::LaunchPitch(float wanted) const {
    return Lerp(axisXPrevAngle, wanted, Time::FixedStep() * axisXDampening);
}

}  // namespace Game
