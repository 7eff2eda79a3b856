#include "game/car/TrajectorySerializer.h"

#include <cstdint>
#include <string_view>

#include "engine/core/Errors.h"

namespace Game {

namespace {

constexpr std::string_view HEADER = "trj";
constexpr uint8_t VERSION = 1;

class Reader {
public:
    explicit Reader(std::string_view bytes) : rest(bytes) {}
    std::string_view Take(size_t count) {
        if (rest.size() < count) throw FormatError("the trajectory data ends too early");
        std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    uint8_t Byte() { return static_cast<uint8_t>(Take(1)[0]); }
    int32_t Int() {
        uint32_t value = 0;
        for (int shift = 0; char byte : Take(4)) {
            value |= uint32_t{static_cast<uint8_t>(byte)} << shift;
            shift += 8;
        }
        return static_cast<int32_t>(value);
    }
    size_t Left() const { return rest.size(); }

private:
    std::string_view rest;
};

}  // namespace

List<Vector3> TrajectorySerializer::ReadTrajectory(const std::string& bytes) {
    constexpr size_t PointSize = 12;
    if (bytes.size() <= 8) throw FormatError("Invalid .trj file!");
    Reader reader(bytes);
    if (reader.Take(reader.Byte()) != HEADER) throw FormatError("Invalid TRJ file! This is not trajectory file.");
    if (reader.Byte() != VERSION) throw FormatError("Invalid file format version!");
    int32_t count = reader.Int();
    if (count < 0) throw FormatError("Invalid point count in the trajectory data!");
    if (static_cast<size_t>(count) > reader.Left() / PointSize) throw FormatError("the trajectory data ends too early");

    List<Vector3> points(static_cast<size_t>(count));
    for (Vector3& point : points)
        for (int axis = 0; axis < 3; ++axis) point[axis] = static_cast<float>(reader.Int()) * 0.001f;
    return points;
}

}  // namespace Game
