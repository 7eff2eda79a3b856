#include "game/frame/Ease.h"

#include <cmath>

namespace Game::Ease {

namespace {

constexpr double Pi = 3.14159, Pi2 = Pi / 2;
constexpr double Swing = 13 * Pi2;  // six and a half half-turns
constexpr double B1 = 1 / 2.75, B2 = 2 / 2.75, B3 = 1.5 / 2.75, B4 = 2.5 / 2.75, B5 = 2.25 / 2.75, B6 = 2.625 / 2.75;
constexpr double Overshoot = 1.70158;

// Halves with each tenth of x that is lost.
double Fade(double x) { return std::pow(2, 10 * x); }
double Root(double x) { return std::sqrt(x); }
float Result(double value) { return static_cast<float>(value); }

}  // namespace

float QuadIn(float t) { return t * t; }
float QuadOut(float t) { return -t * (t - 2); }
float QuadInOut(float t) { return t <= 0.5f ? 2 * t * t : 1 - 2 * (t - 1) * (t - 1); }

float CubeIn(float t) { return t * t * t; }
float CubeOut(float t) { return CubeIn(t - 1) + 1; }
float CubeInOut(float t) { return t <= 0.5f ? 4 * CubeIn(t) : 4 * CubeIn(t - 1) + 1; }

float QuartIn(float t) { return QuadIn(t * t); }
float QuartOut(float t) { return 1 - QuartIn(t - 1); }
float QuartInOut(float t) { return t <= 0.5f ? 8 * QuartIn(t) : (1 - QuartIn(2 * t - 2)) / 2 + 0.5f; }

float QuintIn(float t) { return QuartIn(t) * t; }
float QuintOut(float t) { return QuintIn(t - 1) + 1; }
float QuintInOut(float t) { return 2 * t < 1 ? QuintIn(2 * t) / 2 : (QuintIn(2 * t - 2) + 2) / 2; }

float SineIn(float t) { return Result(1 - std::cos(Pi2 * t)); }
float SineOut(float t) { return Result(std::sin(Pi2 * t)); }
float SineInOut(float t) { return Result(0.5 - std::cos(Pi * t) / 2); }

float CircIn(float t) { return Result(1 - Root(1 - t * t)); }
float CircOut(float t) { return Result(Root(1 - (t - 1) * (t - 1))); }
float CircInOut(float t) {
    float u = 2 * t - 2;
    return Result(t <= 0.5f ? (1 - Root(1 - 4 * t * t)) / 2 : (Root(1 - u * u) + 1) / 2);
}

float ExpoIn(float t) { return Result(Fade(t - 1)); }
float ExpoOut(float t) { return Result(1 - Fade(-t)); }
float ExpoInOut(float t) {
    float u = 2 * t - 1;
    return Result(t < 0.5f ? Fade(u) / 2 : (2 - Fade(-u)) / 2);
}

float BackIn(float t) { return Result(t * t * ((Overshoot + 1) * t - Overshoot)); }
float BackOut(float t) { return 1 - BackIn(1 - t); }
float BackInOut(float t) { return 2 * t < 1 ? BackIn(2 * t) / 2 : BackOut(2 * t - 1) / 2 + 0.5f; }

float ElasticIn(float t) { return Result(std::sin(Swing * t) * Fade(t - 1)); }
float ElasticOut(float t) { return Result(std::sin(-Swing * (t + 1)) * Fade(-t) + 1); }
float ElasticInOut(float t) {
    float u = 2 * t - 1;
    return Result(t < 0.5f ? 0.5 * std::sin(Swing * 2 * t) * Fade(u)
                           : 0.5 * (std::sin(-Swing * (u + 1)) * Fade(-u) + 2));
}

float BounceIn(float t) { return 1 - BounceOut(1 - t); }
float BounceOut(float t) {
    auto hop = [t](double middle, double floor) { return Result(7.5625 * (t - middle) * (t - middle) + floor); };
    return t < B1 ? hop(0, 0) : t < B2 ? hop(B3, 0.75) : t < B4 ? hop(B5, 0.9375) : hop(B6, 0.984375);
}
float BounceInOut(float t) { return t < 0.5f ? (1 - BounceOut(1 - 2 * t)) / 2 : BounceOut(2 * t - 1) / 2 + 0.5f; }

}  // namespace Game::Ease
