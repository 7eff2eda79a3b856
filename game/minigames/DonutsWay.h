#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/core/Math.h"
#include "game/car/RacePhase.h"
#include "game/frame/Range.h"

namespace Game {

// Where a donuts car is on its way round, and how many rounds it has done. Knows no scene.
class DonutsWay {
public:
    struct Pose {
        Vector3 position{0};
        Quaternion rotation = NoRotation;
        float steering = 0;            // of the front wheels, degrees
        Quaternion lean = NoRotation;  // of the body
    };
    virtual ~DonutsWay() = default;
    virtual Pose Start(float distance) const = 0;
    virtual void Enter(float) {}  // so much of the way from there to the first round, 0 to 1
    // True when a round was completed. `speed` is that of the minigame.
    virtual bool Advance(RacePhase phase, float speed, float seconds) = 0;
    virtual Pose At(float distance, Range distances) const = 0;
    virtual int Donuts() const = 0;
    virtual float DonutProgress() const = 0;  // of the present one, 0 to 1
    virtual float Side() const { return 0; }  // 0 at the first point, 1 at the second
};

// Nose to the point, round and round.
class OnePointWay : public DonutsWay {
public:
    explicit OnePointWay(Vector3 point) : point(point) {}

    Pose Start(float distance) const override;
    void Enter(float share) override;
    bool Advance(RacePhase phase, float speed, float seconds) override;
    Pose At(float distance, Range distances) const override;
    int Donuts() const override;
    float DonutProgress() const override;

private:
    Vector3 point;
    float currentAngleY = 90;  // heading, degrees; falls with every turn
};

// How a figure eight is driven, over one round, as authored in content/Cameras.
struct DonutsCutsceneConfig {
    float speedCoeff = 480;                                   // speed that makes a round in a second
    float startCurveTime = 0.75f;                             // where a run begins
    bool onlyOnePoint = false;                                // turns only round the first point
    bool dontDonutsIncrement = false;                         // rounds don't count
    AnimationCurve carMoveCurve;                              // heading, degrees
    AnimationCurve epicenterMoveCurve;                        // 0 at the first point, 1 at the second
    AnimationCurve distanceCoeffCurve;                        // of the distance from the point
    AnimationCurve carBodyXRotateCurve, carBodyZRotateCurve;  // pitch and roll, degrees
    AnimationCurve carWheelSteeringCurve;                     // degrees
    TYPE(DonutsCutsceneConfig)
};

// Round one point, across, and the other way round the second one.
class TwoPointsWay : public DonutsWay {
public:
    TwoPointsWay(DonutsCutsceneConfig curves, Vector3 first, Vector3 second);

    Pose Start(float distance) const override { return At(distance, {}); }
    bool Advance(RacePhase phase, float speed, float seconds) override;
    Pose At(float distance, Range distances) const override;
    int Donuts() const override { return donuts; }
    float DonutProgress() const override { return timeForCurve; }
    float Side() const override { return curves.epicenterMoveCurve.Evaluate(timeForCurve); }

private:
    DonutsCutsceneConfig curves;
    Vector3 first, second;
    float angleOffset;  // heading from the first point to the second, degrees
    float timeForCurve;
    int donuts = 0;
};

}  // namespace Game
