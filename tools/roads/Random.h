#pragma once

#include <cstdint>

#include "engine/core/Math.h"

// Chance that falls the same on every machine, so that a road looks the same after every build.
namespace Tools {

class Random {
public:
    explicit Random(uint32_t seed) : state(seed * 2654435761u + 1) {}
    float Unit();  // 0..1
    float Range(float low, float high) { return low + (high - low) * Unit(); }
    int Below(int count) { return static_cast<int>(Unit() * count) % count; }
    bool Chance(float part) { return Unit() < part; }

private:
    uint32_t state;
};

// Soft hills and hollows, 0..1, one about every unit. With a period the picture joins itself after that many units.
float Noise(float x, float y, uint32_t seed, int period = 0);
// The same in layers, each half as large and half as strong; 0..1.
float LayeredNoise(float x, float y, uint32_t seed, int layers, int period = 0);

float Smooth(float from, float to, float x);  // 0 below from, 1 above to, smooth up to the second derivative

}  // namespace Tools
