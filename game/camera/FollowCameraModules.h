#pragma once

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
    SteppedPose TargetPose() const override;  // where the car is for its steps
    void BeginSteps();                        // from the picture that is shown
    void EndStep();
    void Jump();  // the next picture shows no way there
    void EndSteps() { isInSteps = false; }

private:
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
    void OnStop() override;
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
    void Lean(const RaceCameraRaceSettings& settings);
    Task<> Follow();
    Task<> Shake();

    float distanceCurrent = 0, fovRaceDesired = 0;
    Vector3 offsetCurrent{0};
    Started<> animation, shake;
    std::vector<Listening> listening;  // while it is active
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
    void OnStop() override;

private:
    void OnNitro(const NitroActiveEvent& event);
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    void Place();
    Task<> Steady();  // the engine shakes it
    Task<> Race();

    Vector3 angles{0}, offsetCurrent{0};
    float distanceCurrent = 0;
    float nitroAddAngle = 0;  // to the side, from the first nitro on
    float shakeHandsTime = 0;
    Vector3 shakeHandsPrevPosition{0}, shakeHandsPrevRotation{0}, shakeHandsNextPosition{0}, shakeHandsNextRotation{0};
    Started<> animation;
    std::vector<Listening> listening;  // while it is active
};

}  // namespace Game
