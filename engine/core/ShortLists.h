#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Math.h"

// Lists of vectors in 16 bits a number: as steps between the lowest and the highest value of each axis, which stand in
// front. What is read lies at most one step below what was written.
namespace Engine::ShortLists {

inline constexpr float Steps = 65535;

inline uint16_t Quantised(float value, float low, float high) {
    return static_cast<uint16_t>(Clamp((value - low) / (high - low) * Steps, 0.f, Steps));
}
inline float Restored(uint16_t step, float low, float high) {
    return low + (high - low) * static_cast<float>(step) / Steps;
}

template <class Vector>
struct Range {
    Vector low, high;
};

template <class Vector, int Axes>
void WriteSteps(const std::vector<Vector>& list, const Range<Vector>& range, ByteWriter& to) {
    for (int axis = 0; axis < Axes; ++axis) {
        to.Write(range.low[axis]);
        to.Write(range.high[axis]);
    }
    for (const Vector& entry : list)
        for (int axis = 0; axis < Axes; ++axis) to.Write(Quantised(entry[axis], range.low[axis], range.high[axis]));
}

template <class Vector, int Axes>
void ReadSteps(std::vector<Vector>& list, ByteReader& from) {
    if (list.empty()) return;
    Range<Vector> range;
    for (int axis = 0; axis < Axes; ++axis) {
        range.low[axis] = from.Read<float>();
        range.high[axis] = from.Read<float>();
    }
    for (Vector& entry : list)
        for (int axis = 0; axis < Axes; ++axis)
            entry[axis] = Restored(from.Read<uint16_t>(), range.low[axis], range.high[axis]);
}

// Around the first entry there is some room, so that a single one has a size, too.
template <class Vector>
Range<Vector> RangeOf(const std::vector<Vector>& list, float room) {
    Range<Vector> range{list[0] - Vector(room), list[0] + Vector(room)};
    for (const Vector& entry : list)
        for (int axis = 0; axis < Vector::length(); ++axis) {
            range.low[axis] = std::min(range.low[axis], entry[axis]);
            range.high[axis] = std::max(range.high[axis], entry[axis]);
        }
    return range;
}

inline void WritePoints(const std::vector<Vector3>& list, ByteWriter& to) {  // metres
    if (!list.empty()) WriteSteps<Vector3, 3>(list, RangeOf(list, 0.0005f), to);
}

}  // namespace Engine::ShortLists
