#include "game/frame/Range.h"

#include <cmath>

#include "engine/core/Random.h"

namespace Game {

FIELDS(Range, min, max)

float Range::Random() const { return Engine::Random::Range(min, max); }

float Range::Random(int digits) const {
    float factor = std::pow(10.f, static_cast<float>(digits));
    int drawn = Engine::Random::Range(static_cast<int>(factor * min), static_cast<int>(factor * max) + 1);
    return static_cast<float>(drawn) / factor;
}

}  // namespace Game
