#include "engine/core/SteppedPose.h"

#include "engine/core/Time.h"

namespace Engine {

SteppedPose SteppedPose::Shown(const SteppedPose& now) const {
    constexpr float Jump = 5;  // metres in one step: nobody drives so fast
    if (Distance(position, now.position) > Jump) return now;
    return {Lerp(position, now.position, Time::StepShare()), LerpRotation(rotation, now.rotation, Time::StepShare())};
}

}  // namespace Engine
