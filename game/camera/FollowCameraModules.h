#pragma once

#include <optional>
#include <vector>

#include "engine/core/Events.h"
#include "game/camera/RaceCameraConfigAsset.h"
#include "game/camera/RaceCameraModule.h"

// Behind the player's car, while it races.
namespace Game {

class NitroActiveEvent;
class RacePhaseChangedEvent;

// Now and then the camera nods a little, as if somebody held it.
class PitchWobble {
public:
    float Next(float seconds);  // degrees, another every moment

private:
    float time = 0, angleAddition = 0;
};

// It moves in steps, as the car does, and keeps its way beside the car. Pictures show both between the last two steps.
class RaceCameraModuleDuringRace : public RaceCameraModule {
public:
    using RaceCameraModule::RaceCameraModule;
    virtual void Modify() {}  // takes other settings at once
    Pose Shown() const override;

protected:
    void OnStart() override { isInSteps = false; }
    void OnStop() override;
    SteppedPose TargetPose() const override;  // where the car is for its steps

    Task<> Follow();              // from the picture that is shown, until the car has finished
    virtual void OnFollow() = 0;  // before the first step
    virtual void Step(float seconds) = 0;
    void Jump();  // the next picture shows no way there

    Started<> animation;
    std::vector<Listening> listening;  // while it is active

private:
    void EndStep();
    struct BesideCar {
        SteppedPose pose;  // its position from the car
        float fov = 0;
    };
    BesideCar stepBegin, stepEnd;
    bool isInSteps = false;
};

// In ordinary races and, with another idea of where the road leads, in drifts.
class RaceCameraModuleDuringRegularRace : public RaceCameraModuleDuringRace {
public:
    using RaceCameraModuleDuringRace::RaceCameraModuleDuringRace;
    void Modify() override;

protected:
    void OnStart() override;
    void OnFollow() override;
    void Step(float seconds) override;
    virtual bool IsTilted() const;  // the player's own device leans
    virtual bool IsNodding() const { return true; }
    virtual float RoadHeading() const;
    virtual void TurnTo(const RaceCameraRaceSettings& settings, float seconds);

    float xAngle = 0, yAngle = 0, zAngle = 0;
    float desiredXAngle = 0, desiredYAngle = 0, desiredZAngle = 0;

private:
    void OnNitro(const NitroActiveEvent& event);
    void Widen(bool isNitro);  // softly, to the field of view that it has then
    void OnDamage();
    void PlaceBehind(float seconds);
    void Nod(float seconds);
    void Lean();
    Task<> Shake();

    Ptr<RaceCameraRaceSettings> settings;  // of its start; distance, height and view go by those of the moment
    PitchWobble wobble;
    float totalTime = 0, nextWaitTime = 0, waitTime = 0;  // seconds: nods for a while, then rests
    float distanceCurrent = 0, fovRaceDesired = 0;
    Vector3 offsetCurrent{0};
    Started<> shake;
};

class RaceCameraModuleDuringDriftRace : public RaceCameraModuleDuringRegularRace {
public:
    using RaceCameraModuleDuringRegularRace::RaceCameraModuleDuringRegularRace;

protected:
    bool IsTilted() const override { return false; }
    float RoadHeading() const override;
    void TurnTo(const RaceCameraRaceSettings& settings, float seconds) override;
};

// In brake races it is calm while the car stands.
class RaceCameraModuleDuringBrakeRace : public RaceCameraModuleDuringRegularRace {
public:
    using RaceCameraModuleDuringRegularRace::RaceCameraModuleDuringRegularRace;

protected:
    bool IsTilted() const override { return false; }
    bool IsNodding() const override;
};

// In drag races the framing changes on the way to the finish.
class RaceCameraModuleDuringDragRace : public RaceCameraModuleDuringRace {
public:
    using RaceCameraModuleDuringRace::RaceCameraModuleDuringRace;
    void LateTick() override;  // until the countdown: held by hand

protected:
    void OnStart() override;
    void OnFollow() override;
    void Step(float seconds) override;

private:
    void OnNitro(const NitroActiveEvent& event);
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void Place();
    Task<> Steady();  // the engine shakes it; then it follows

    Vector3 angles{0}, offsetCurrent{0};
    float distanceCurrent = 0;
    float nitroAddAngle = 0;  // to the side, from the first nitro on
    float shakeHandsTime = 0;
    Vector3 shakeHandsPrevPosition{0}, shakeHandsPrevRotation{0}, shakeHandsNextPosition{0}, shakeHandsNextRotation{0};

    PitchWobble wobble;
    Vector3 addition{0};         // degrees
    std::optional<Pose> steady;  // where the last shot left it, until the first step
    Vector3 leftoverOffset{0};   // of that, on the way into the race's own framing
    Quaternion leftoverRotation = NoRotation;
};

}  // namespace Game
