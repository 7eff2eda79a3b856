#pragma once

#include "game/camera/RaceCameraConfigAsset.h"
#include "game/camera/RaceCameraModule.h"

// The shots of a race's start. Each ends itself.
namespace Game {

// The rivals, one after another.
class RaceCameraModuleBeforeStartLights : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
};

// The player's car rolls to its place.
class RaceCameraModuleDuringStartLights : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
    void OnStop() override;

    virtual CameraCutsceneItem Key() const;

private:
    void Stand(const CameraCutsceneItem& key);
};

class RaceCameraModuleStartBrakeRace : public RaceCameraModuleDuringStartLights {
public:
    using RaceCameraModuleDuringStartLights::RaceCameraModuleDuringStartLights;

protected:
    CameraCutsceneItem Key() const override;
};

// Down to the road, where the car comes by.
class RaceCameraModuleStartMoving : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
};

// Two shots before the tyres are warmed up.
class RaceCameraModuleDragStart : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;
    bool IsInFirstShot() const { return isActive && !isFirstOver; }

protected:
    Task<> Play() override;

private:
    bool isFirstOver = false;
    void ShowShot(const CameraShot& shot, float share);
    Task<bool> PlayShot(Ptr<CameraShot> shot, bool fadesOut);  // true: the player had enough
};

// Into the framing of a drag race.
class RaceCameraModuleDragReady : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
    void OnStop() override;

private:
    Pose End() const;
    void ShowBetween(const Pose& from, const Pose& to, float share);
};

// From any shot to behind the car.
class RaceCameraModuleReachTarget : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
};

// Whether all start side by side.
bool IsLineStart();

}  // namespace Game
