#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Math.h"

namespace Engine {

class Collider;

struct RayHit {
    float distance;
    Vector3 point, normal;
    Collider& collider;
};

class Physics {
public:
    // The nearest collider on a way of so many metres, triggers too. `layers`: see LayerTable::Mask.
    static std::optional<RayHit> Cast(Vector3 from, Vector3 direction, float length, uint32_t layers = ~0u);
};

}  // namespace Engine
