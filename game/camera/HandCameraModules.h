#pragma once

#include "game/camera/RaceCameraModule.h"

// Cameras that stay where they are and are shaken.
namespace Game {

// Held by somebody who waits.
class RaceCameraModuleShakingHands : public RaceCameraModule {
public:
    using RaceCameraModule::RaceCameraModule;
    void LateTick() override;

protected:
    void OnStart() override;

private:
    static constexpr float radius = 0.2f, zAngleMax = 2;
    Pose home, from, to;
    float time = 0;
};

// Beside an engine that is revved; calm as soon as the car is off.
class RaceCameraModuleSteady : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;
};

// Shaken by spinning wheels, while the tyres are warmed up.
class RaceCameraModuleMinigameVibro : public RaceCameraAnimation {
public:
    using RaceCameraAnimation::RaceCameraAnimation;

protected:
    Task<> Play() override;

private:
    Task<> Turn(Quaternion from, Quaternion to, float seconds);
};

}  // namespace Game
