#pragma once

#include "engine/core/SteppedPose.h"
#include "engine/scene/Component.h"
#include "game/car/CarModifier.h"
#include "game/car/CarParams.h"
#include "game/car/Trajectory.h"

namespace Game {

class BrakeTrigger;
class Car;
class DriftCarModifier;

// Moves a car, without any physics of forces: with every fixed step a speed, a velocity and a pose come from its lane,
// its gears and its modifiers. The scene object has that pose during the step, and in frames the one that is seen,
// between the last two steps. The subclasses know how: this one has the gearbox, braking for brake zones, the road's
// borders and the drift counters. Metres, seconds, degrees; an offset to the right is positive.
//
// Speed, Velocity, Acceleration, Breaking and WheelAngle are set for the next step, whoever sets them: a modifier, that
// runs at the beginning of a step, sets them for this one.
class CarControl : public Component {
public:
    static constexpr float TRAJECTORY_OFFSET_RETURN_STEP = 2;  // m/s at full speed, back to the lane
    static constexpr float TRAJECTORY_OFFSET_MAX = 25;         // how far borders are looked for
    static constexpr float ZIGZAG_MIN_ANGLE = 15;
    static constexpr float BORDER_GAP = 0.1f;  // so near to a wall its middle may steer

    // ------------------------------------------------------------------------------------------------------- the car
    Weak<Car> car;
    Ptr<CarParams> carParams;
    float minSpeed = 0;
    float maxSteering = 1;                        // change of the velocity in one step, m/s
    float maxBreaking = 7, stepBreaking = 10;     // m/s^2
    float halfWidth = 0, nose = 0;                // from its middle to what touches walls, and the finish line
    float wheelAngleMax = 45;                     // between the body and its way; also of a full drift
    float startSlipTime = 0, startSlipCoeff = 1;  // share of the way that the wheels find grip for
    float startWobbleTimeMax = 2;
    float startRevs = RevsByItself;       // of the engine before the start, 0 to 1, when the player has it in hand
    List<Ptr<CarModifier>> carModifiers;  // run in this order
    Ptr<DriftCarModifier> driftCarModifier;

    // -------------------------------------------------------------------------------------------------------- the way
    Ptr<Game::Trajectory> Trajectory;                                   // its lane
    float startTime = 0, finishTime = 1;                                // on the lane
    float trajectoryTime = 0, desiredTrajectoryTime = 0;                // where it is, and the place that it steers to
    float trackProgressTime = 0;                                        // where it is on the centre line
    float trajectoryOffset = 0, currentTrajectoryOffset = 0;            // from the lane: wanted, and so far
    float trajectoryOffsetStepLeft = 0, trajectoryOffsetStepRight = 0;  // m/s at full speed
    float slide = 0;                                                    // to the right in the next step, off others
    float offsetLeft = TRAJECTORY_OFFSET_MAX, offsetRight = TRAJECTORY_OFFSET_MAX;  // room up to the borders
    Vector3 currentClosestTrackPosition{0}, currentDesiredTrackPosition{0}, currentClosestTrajectoryPosition{0};
    Quaternion trajectoryRotation = NoRotation;  // heading of the player's car, for the camera

    // ------------------------------------------------------------------------------------------------------ the state
    bool isStarted = false, isFinished = false, isFalseStart = false;
    float finishElapsedTime = NotFinished;
    bool isCalcPhysics = true;  // false: something else moves the car
    bool isOverrun = false;     // neither accelerates nor brakes by itself
    bool isAccelerates = false, isBreak = false;
    bool isCanDriveLeftRight = true;
    bool isManualTransmissionControl = false;
    int currentGearIndex = 0;
    float gearChangeTimeout = 0;
    bool isNitro = false, isDrifting = false;
    float steeringInput = 0;                                                // -1 is left
    bool isNitroHint = false, CanDriftLeft = false, CanDriftRight = false;  // in a zone that asks for it
    Ref<BrakeTrigger> currentBrakeTrigger;
    float drifting = 0;             // 0..1: how far the body turns with the wheels
    float driftingForcedAngle = 0;  // body against its way, by a drift
    float wobbleAngle = 0;          // the same, after a start with spinning wheels
    float fakeWheelAngle = 0;       // front wheels to look at

    int zigZagCount = 0;
    // On what takes speed: things on the road, and cars ahead. Those that follow within a second are one.
    int slowingHits = 0;
    double lastSlowingHit = -1;  // game seconds
    float drifPointsCounter = 0, drifMetersTotal = 0, drifMetersContinuous = 0, drifMetersContinuousMax = 0;

    static constexpr float NotFinished = 1000;  // seconds
    static constexpr float RevsByItself = -1;

    // ----------------------------------------------------------------------------------------------------- operations
    virtual void Init(const Ptr<Car>& owner) { car = owner; }
    virtual void InitModifiers() {}
    void SetParams(Ptr<CarParams> params);
    virtual void ResetParams();                       // to the beginning of a race
    virtual void SetPositionAndRotation(float time);  // on its lane, with its offset
    void SetPositionAndRotation(Vector3 position, Quaternion rotation);
    void ResetPositionAndRotation(float time);  // on its lane, without an offset
    virtual float GetDesiredDistance() const { return 12.5f; }

    virtual void ActivateDrifting() {}
    virtual void ActivateNitro();
    virtual void ApplyTransmission(int index);

    bool IsRunning() const { return isStarted && !isFinished; }
    bool CanDrift() const { return CanDriftLeft || CanDriftRight; }
    float RoadBump(float ahead) const;  // how much higher the road lies so many metres ahead
    int DriftingCounter() const { return static_cast<int>(drifPointsCounter); }
    const Gear& CurrentGear() const { return carParams->transmission->gears[static_cast<size_t>(currentGearIndex)]; }
    float MaxSpeed() const { return carParams->transmission->MaxSpeed(); }
    float MaxAcceleration() const { return CurrentGear().MaxAcceleration; }
    Vector3 MainPosition() const { return mainPosition; }  // after the last step; pictures show the object's own
    Quaternion MainRotation() const { return mainRotation; }

    float Speed() const { return speed; }
    float SpeedDesired() const { return d_speed; }
    Vector3 Velocity() const { return velocity; }
    float Acceleration() const { return acceleration; }
    float Breaking() const { return breaking; }
    float WheelAngle() const { return wheelAngle; }  // positive: the velocity points left of where it shall go
    void SetSpeed(float value) { d_speed = value; }
    void SetVelocity(Vector3 value) { d_velocity = value; }
    void SetAcceleration(float value) { d_acceleration = value; }
    void SetWheelAngle(float value) { d_wheelAngle = value; }

    void CountSlowingHit();
    void SetAccelerate(bool value);
    void SetBreak(bool value);

    template <class T>
    Ptr<T> GetCarModifier() const {  // the first of that kind, or none
        for (auto& modifier : carModifiers)
            if (auto found = Cast<T>(modifier)) return found;
        return nullptr;
    }

    void OnFixedStep() override;
    void OnFrame() override;
    void OnLateFrame() override;
    TYPE_OF(CarControl, Component)

protected:
    virtual void CalculateCarPhysics() {}
    virtual void AnalizeControl();
    virtual Task<> Nitro();
    void CheckTransmission();
    void UpdateModifiers();
    void UpdateCurrentParams();
    void UpdateDesiredParams();
    void UpdateDriftCounters();
    SteppedPose MainPose() const { return {mainPosition, mainRotation}; }
    void EndStep(const SteppedPose& begin);  // which began there
    void ShowPose();
    void RaycastRoadBorders();

    float speed = 0, acceleration = 0, breaking = 0, wheelAngle = 0;
    Vector3 velocity{0};
    float d_speed = 0, d_acceleration = 0, d_breaking = 0, d_wheelAngle = 0;
    Vector3 d_velocity{0};
    Vector3 mainPosition{0};
    Quaternion mainRotation = NoRotation;

private:
    void Place(const SteppedPose& pose);
    float BorderDistance(int side, const char* tag) const;
    bool triggerBrake = false;
    float lastDriftForcedAngle = 0;
    SteppedPose stepBegin;
};

}  // namespace Game
