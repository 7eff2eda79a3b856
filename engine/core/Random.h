#pragma once

#include <cstdint>

namespace Engine {

// The game's one source of chance. Main thread only. Tests give it a seed; otherwise each run is another one.
class Random {
public:
    static int Range(int from, int to);        // below `to`; `from` when there is nothing between
    static float Range(float from, float to);  // both ends included
    static void Seed(uint64_t seed);
};

}  // namespace Engine
