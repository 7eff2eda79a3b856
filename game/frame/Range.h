#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

// From the smallest to the largest value, as a field of components: "0.25 0.75".
struct Range {
    float min = 0, max = 0;
    float Random() const;            // both ends included
    float Random(int digits) const;  // with so many decimals; may lie below min, since both ends are cut to them
    bool Contains(float value) const { return min <= value && value < max; }
    TYPE(Range)
};

template <class T>
struct ValueBounds {
    T min, max, default_v;
    ValueBounds(T min, T max, T default_v) : min(min), max(max), default_v(default_v) {}
};

}  // namespace Game
