#include "engine/core/Random.h"

#include <random>

namespace Engine {

static std::mt19937_64& Source() {
    static std::mt19937_64 source{std::random_device()()};
    return source;
}

int Random::Range(int from, int to) {
    return to <= from ? from : std::uniform_int_distribution<int>(from, to - 1)(Source());
}

float Random::Range(float from, float to) {
    return from + (to - from) * static_cast<float>(std::uniform_real_distribution<double>(0, 1)(Source()));
}

void Random::Seed(uint64_t seed) { Source().seed(seed); }

}  // namespace Engine
