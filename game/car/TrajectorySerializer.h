#pragma once

#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/List.h"
#include "engine/core/Math.h"
#include "game/Game.h"

namespace Game {

// The files of road lines: the text "trj", a version, the number of points, then whole millimetres.
class TrajectorySerializer {
public:
    static List<Vector3> ReadTrajectory(const std::string& bytes);  // metres; throws FormatError
    static std::string WriteTrajectory(const List<Vector3>& points);

    // Only the points: in millimetres, or shorter in 65535 steps between the lowest and the highest. Readers fill the
    // list that they are given.
    static void ReadVector3Array(List<Vector3>& points, ByteReader& from);
    static void WriteVector3Array(const List<Vector3>& points, ByteWriter& to);
    static void ReadVector3Array16Bit(List<Vector3>& points, ByteReader& from);
    static void WriteVector3Array16Bit(const List<Vector3>& points, ByteWriter& to);
};

}  // namespace Game
