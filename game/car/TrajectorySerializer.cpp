#include "game/car/TrajectorySerializer.h"

#include "engine/core/ShortLists.h"

namespace Game {

namespace {

constexpr std::string_view HEADER = "trj";
constexpr uint8_t VERSION = 1;

}  // namespace

List<Vector3> TrajectorySerializer::ReadTrajectory(const std::string& bytes) {
    constexpr size_t PointSize = 12;
    if (bytes.size() <= 8) throw FormatError("Invalid .trj file!");
    ByteReader reader(bytes);
    if (reader.Take(reader.Read<uint8_t>()) != HEADER)
        throw FormatError("Invalid TRJ file! This is not trajectory file.");
    if (reader.Read<uint8_t>() != VERSION) throw FormatError("Invalid file format version!");
    int32_t count = reader.Read<int32_t>();
    if (count < 0) throw FormatError("Invalid point count in the trajectory data!");
    if (static_cast<size_t>(count) > reader.Left() / PointSize) throw FormatError("the trajectory data ends too early");

    List<Vector3> points(static_cast<size_t>(count));
    ReadVector3Array(points, reader);
    return points;
}

std::string TrajectorySerializer::WriteTrajectory(const List<Vector3>& points) {
    ByteWriter to;
    to.Write(static_cast<uint8_t>(HEADER.size()));
    to.bytes += HEADER;
    to.Write(VERSION);
    to.Write(static_cast<int32_t>(points.size()));
    WriteVector3Array(points, to);
    return std::move(to.bytes);
}

void TrajectorySerializer::ReadVector3Array(List<Vector3>& points, ByteReader& from) {
    for (Vector3& point : points)
        for (int axis = 0; axis < 3; ++axis) point[axis] = static_cast<float>(from.Read<int32_t>()) * 0.001f;
}
void TrajectorySerializer::WriteVector3Array(const List<Vector3>& points, ByteWriter& to) {
    for (const Vector3& point : points)
        for (int axis = 0; axis < 3; ++axis) to.Write(static_cast<int32_t>(point[axis] * 1000));
}

void TrajectorySerializer::ReadVector3Array16Bit(List<Vector3>& points, ByteReader& from) {
    ShortLists::ReadSteps<Vector3, 3>(points, from);
}
void TrajectorySerializer::WriteVector3Array16Bit(const List<Vector3>& points, ByteWriter& to) {
    ShortLists::WritePoints(points, to);
}

}  // namespace Game
