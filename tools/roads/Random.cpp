#include "tools/roads/Random.h"

#include <algorithm>
#include <cmath>

namespace Tools {

namespace {

uint32_t Scramble(uint32_t x) {
    x ^= x >> 16, x *= 0x7feb352du;
    x ^= x >> 15, x *= 0x846ca68bu;
    return x ^ (x >> 16);
}

float Corner(int x, int y, uint32_t seed, int period) {
    if (period) x = (x % period + period) % period, y = (y % period + period) % period;
    return static_cast<float>(Scramble(x * 73856093u ^ Scramble(y * 19349663u ^ seed)) >> 8) / 16777216.f;
}

}  // namespace

float Random::Unit() {
    state = state * 747796405u + 2891336453u;
    return static_cast<float>(Scramble(state) >> 8) / 16777216.f;
}

float Noise(float x, float y, uint32_t seed, int period) {
    float fx = std::floor(x), fy = std::floor(y);
    int ix = static_cast<int>(fx), iy = static_cast<int>(fy);
    float u = Smooth(0, 1, x - fx), v = Smooth(0, 1, y - fy);
    auto row = [&](int dy) {
        float a = Corner(ix, iy + dy, seed, period), b = Corner(ix + 1, iy + dy, seed, period);
        return a + (b - a) * u;
    };
    float low = row(0);
    return low + (row(1) - low) * v;
}

float LayeredNoise(float x, float y, uint32_t seed, int layers, int period) {
    float sum = 0, strength = 0.5f, total = 0;
    for (int i = 0; i < layers; ++i) {
        sum += strength * Noise(x, y, seed + i * 101, period), total += strength;
        x *= 2, y *= 2, period *= 2, strength /= 2;
    }
    return sum / total;
}

float Smooth(float from, float to, float x) {
    float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * t * (t * (t * 6 - 15) + 10);
}

}  // namespace Tools
