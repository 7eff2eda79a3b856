#pragma once

#include <functional>

#include "engine/core/SteppedPose.h"
#include "engine/core/Task.h"
#include "game/Game.h"

namespace Game {

struct CameraCutsceneItem;
class CarControl;
class RaceCamera;

// One way in which the race camera stands or moves: a pose and a field of view.
class RaceCameraModule {
public:
    explicit RaceCameraModule(RaceCamera& raceCamera) : raceCamera(raceCamera) {}
    virtual ~RaceCameraModule() = default;
    void Start();  // nothing while it is active
    void Stop();   // nothing while it isn't
    virtual void LateTick() {}
    bool IsActive() const { return isActive; }
    Task<> Wait();  // until it has ended itself

    struct Pose {
        Vector3 position{0};
        Quaternion rotation = NoRotation;
        float fov = 30;
    };
    virtual Pose Shown() const { return {position, rotation, fov}; }  // in the picture of this frame

    Vector3 position{0};
    Quaternion rotation = NoRotation;
    float fov = 0;

protected:
    virtual void OnStart() {}
    virtual void OnStop() {}

    void AdoptParameters();  // goes on from where the camera is
    CarControl& Target() const;
    virtual SteppedPose TargetPose() const;                // as pictures show the car
    Vector3 CarPoint(Vector3 offset) const;                // beside the player's car
    Vector3 FollowedOffset() const;                        // of what a camera behind the car looks at, from the car
    void Aim(Vector3 at, float roll);                      // from where it stands
    void Show(const CameraCutsceneItem& key, Vector3 at);  // from where it stands, towards that place
    static CameraCutsceneItem Between(const CameraCutsceneItem& from, const CameraCutsceneItem& to, float share);

    RaceCamera& raceCamera;
    bool isActive = false;
};

// A module that moves by itself, as a task of the camera.
class RaceCameraAnimation : public RaceCameraModule {
public:
    using RaceCameraModule::RaceCameraModule;

protected:
    virtual Task<> Play() = 0;  // the module ends with it
    void OnStart() override;
    void OnStop() override { animation.Stop(); }

private:
    Task<> Run();
    Started<> animation;
};

}  // namespace Game
