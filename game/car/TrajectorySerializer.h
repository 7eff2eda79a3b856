#pragma once

#include <string>

#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "game/Game.h"

namespace Game {

// The files of road lines: the text "trj", a version, the number of points, then whole millimetres.
class TrajectorySerializer {
public:
    static List<Vector3> ReadTrajectory(const std::string& bytes);  // metres; throws FormatError
};

}  // namespace Game
