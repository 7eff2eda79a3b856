#include "game/frame/MathUtils.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/core/Random.h"
#include "game/data/GlobalSettings.h"

namespace Game::MathUtils {

float Round(float input, int digits) {
    float factor = std::pow(10.f, static_cast<float>(digits));
    return std::nearbyint(input * factor) / factor;
}

bool RandomBool(int trueRatio, int falseRatio) { return Random::Range(0, trueRatio + falseRatio) < trueRatio; }

int GetIndexByChance(const List<int>& chances) {
    int drawn = Random::Range(0, std::accumulate(chances.begin(), chances.end(), 0));
    for (int i = 0; i < chances.Count(); ++i)
        if ((drawn -= chances[static_cast<size_t>(i)]) < 0) return i;
    return 0;
}

float ClampAngle(float angle) {
    if (angle >= 0 && angle <= 360) return angle;
    float rest = std::fmod(angle, 360.f);
    return rest < 0 || (rest == 0 && angle > 0) ? rest + 360 : rest;
}

float ClampAngle(float angle, float min, float max) { return Clamp(ClampAngle(angle), min, max); }

float LimitAngle(float angle, float min, float max) {
    float low = ClampAngle(min + 360), high = ClampAngle(max + 360);
    if (high >= low) return Clamp(angle, low, high);
    float past = angle - high;
    return high + Clamp(past < 0 ? past + 360 : past, low - high, 360.f);
}

float GetAngleSigned(Vector3 from, Vector3 to) {
    float angle = Angle(from, to);
    return Cross(from, to).y < 0 ? -angle : angle;
}

float GetAngleSigned(Vector3 from, Vector3 to, Vector3 normal) {
    return std::atan2(Dot(normal, Cross(from, to)), Dot(from, to)) * RadiansToDegrees;
}

float GetAngle(Vector3 from, Vector3 to1, Vector3 to2) {
    auto direction = [from](Vector3 to) { return std::atan2(to.z - from.z, to.x - from.x); };
    float turn = direction(to2) - direction(to1);
    return turn > Pi ? turn - 2 * Pi : turn < -Pi ? turn + 2 * Pi : turn;
}

float EllipseRadiusAtAngle(float angle, float radiusA, float radiusB) {
    float radians = angle * DegreesToRadians;
    return radiusA * radiusB / std::hypot(radiusA * std::sin(radians), radiusB * std::cos(radians));
}

float Gaussian(float x, float mu, float sigma) {
    float away = (x - mu) / sigma;
    return std::exp(-away * away / 2) / (sigma * std::sqrt(2 * Pi));
}

float LerpTimeToCosLerpTime(float t) { return (std::cos((1 - t) * Pi) + 1) / 2; }

Vector3 TransformPoint(Vector3 position, Quaternion rotation, Vector3 scale, Vector3 offset) {
    return position + rotation * (offset * scale);
}

float AdjustCameraFovToScreenRatio(float fieldOfView) {
    constexpr float Longest = 20 / 9.f;         // a wider screen shows more at both sides, where its panels go, too
    constexpr float Most = 90, Further = 0.1f;  // degrees; beyond them one counts a tenth: upright they would be 170
    const float ratio = std::min(GlobalSettings::GetScreenRatio(), Longest);
    const float view = fieldOfView * GlobalSettings::SCREEN_RATIO_DEFAULT / ratio;
    return std::min(view, Most + Further * (view - Most));
}

}  // namespace Game::MathUtils
