#pragma once

#include "engine/core/Math.h"

namespace Engine {

// The pose of something that moves in fixed steps. Pictures come at other times than steps: with the last pose it would
// stand still in some of them and hurry in others. So they show the place between the last two.
struct SteppedPose {
    Vector3 position{0};
    Quaternion rotation = NoRotation;

    // From here, where the last step began, to where it ended: as far as the next one has come. At once after a jump.
    SteppedPose Shown(const SteppedPose& now) const;
    bool operator==(const SteppedPose&) const = default;
};

}  // namespace Engine
