#pragma once

#include <cstdint>

namespace Engine {

// The game's source of chance. Main thread only. Tests give it a seed; otherwise each run is another one.
class Random {
public:
    static int Range(int from, int to);        // below `to`; `from` when there is nothing between
    static float Range(float from, float to);  // both ends included
    // The same for what is only looked at or read: a source beside that one, so that no race depends on how many
    // pictures it took to load.
    static int Aside(int from, int to);
    static float Aside(float from, float to);
    static void Seed(uint64_t seed);
};

}  // namespace Engine
