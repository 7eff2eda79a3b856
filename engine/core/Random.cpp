#include "engine/core/Random.h"

#include <random>

namespace Engine {

namespace {

using Source = std::mt19937_64;
Source& Counting() {
    static Source source{std::random_device()()};
    return source;
}
Source& Beside() {
    static Source source{std::random_device()()};
    return source;
}

int Draw(Source& source, int from, int to) {
    return to <= from ? from : std::uniform_int_distribution<int>(from, to - 1)(source);
}
float Draw(Source& source, float from, float to) {
    return from + (to - from) * static_cast<float>(std::uniform_real_distribution<double>(0, 1)(source));
}

}  // namespace

int Random::Range(int from, int to) { return Draw(Counting(), from, to); }
float Random::Range(float from, float to) { return Draw(Counting(), from, to); }
int Random::Aside(int from, int to) { return Draw(Beside(), from, to); }
float Random::Aside(float from, float to) { return Draw(Beside(), from, to); }

void Random::Seed(uint64_t seed) {
    Counting().seed(seed);
    Beside().seed(seed);
}

}  // namespace Engine
