#pragma once

#include <cstdint>

#include "engine/core/Random.h"

namespace Engine {

// While it lives, chance goes by this seed; afterwards nobody can foretell it any more.
class RandomScope {
public:
    explicit RandomScope(uint64_t seed) : next(static_cast<uint64_t>(Random::Range(1, 1 << 30))) { Random::Seed(seed); }
    ~RandomScope() { Random::Seed(next); }
    RandomScope(const RandomScope&) = delete;

private:
    uint64_t next;
};

}  // namespace Engine
