#include "game/minigames/DonutsWay.h"

#include <algorithm>
#include <cmath>

namespace Game {

FIELDS(DonutsCutsceneConfig, speedCoeff, startCurveTime, onlyOnePoint, dontDonutsIncrement, carMoveCurve,
       epicenterMoveCurve, distanceCoeffCurve, carBodyXRotateCurve, carBodyZRotateCurve, carWheelSteeringCurve)

// ----------------------------------------------------------------------------------------------------------- one point

DonutsWay::Pose OnePointWay::Start(float) const { return {point + Vector3(-8, 0, -3), AngleAxis(currentAngleY, Up)}; }

void OnePointWay::Enter(float share) { currentAngleY = Lerp(90, 0, share); }

bool OnePointWay::Advance(RacePhase phase, float speed, float seconds) {
    if (phase != RacePhase::Go && phase != RacePhase::AfterFinish) return false;
    int before = Donuts();
    currentAngleY -= speed * seconds;
    return Donuts() > before;
}

DonutsWay::Pose OnePointWay::At(float distance, Range distances) const {
    constexpr float Tight = 35, Wide = 10;
    Quaternion heading = AngleAxis(currentAngleY, Up);
    return {point - heading * Forward * distance, heading,
            Lerp(Tight, Wide, InverseLerp(distances.min, distances.max, distance))};
}

// The way onto the circle counts for nothing.
int OnePointWay::Donuts() const { return std::max(0, static_cast<int>(std::floor(currentAngleY / -360))); }
float OnePointWay::DonutProgress() const { return std::abs(std::fmod(currentAngleY, 360.f)) / 360; }

// ---------------------------------------------------------------------------------------------------------- two points

TwoPointsWay::TwoPointsWay(DonutsCutsceneConfig curves, Vector3 first, Vector3 second)
    : curves(std::move(curves)),
      first(first),
      second(second),
      angleOffset(ToEuler(LookRotation(second - first)).y),
      timeForCurve(this->curves.startCurveTime) {}

bool TwoPointsWay::Advance(RacePhase phase, float speed, float seconds) {
    constexpr float MIN_TIME_DELTA = 0.08f, MAX_TIME_DELTA = 0.25f;  // rounds a second
    float rate = speed / curves.speedCoeff;
    if (phase == RacePhase::Go)
        rate = Clamp(rate, MIN_TIME_DELTA, MAX_TIME_DELTA);
    else if (phase == RacePhase::AfterFinish)
        rate = Clamp(rate, 0.f, MAX_TIME_DELTA);
    else if (phase == RacePhase::StartAnimation)
        rate *= Lerp(0.5f, 1, InverseLerp(curves.startCurveTime, 1, timeForCurve));
    else
        return false;
    timeForCurve += rate * seconds;
    if (timeForCurve < 1) return false;
    timeForCurve = 0;
    // The way up to the first one doesn't count.
    if (phase == RacePhase::Go && !curves.dontDonutsIncrement) ++donuts;
    return true;
}

DonutsWay::Pose TwoPointsWay::At(float distance, Range) const {
    auto now = [this](const AnimationCurve& curve) { return curve.Evaluate(timeForCurve); };
    Quaternion heading = AngleAxis(now(curves.carMoveCurve) + angleOffset, Up);
    Vector3 middle = Lerp(first, second, curves.epicenterMoveCurve.Evaluate(curves.onlyOnePoint ? 0 : timeForCurve));
    return {middle - heading * Forward * distance * now(curves.distanceCoeffCurve), heading,
            now(curves.carWheelSteeringCurve),
            Euler(now(curves.carBodyXRotateCurve), 0, now(curves.carBodyZRotateCurve))};
}

}  // namespace Game
