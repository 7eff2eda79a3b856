#include "game/camera/HandCameraModules.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/camera/CameraMotion.h"
#include "game/camera/RaceCamera.h"
#include "game/camera/StartCameraModules.h"
#include "game/car/RaceRun.h"
#include "game/car/StartCarModifiers.h"
#include "game/car/Trajectory.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/Ease.h"
#include "game/rules/RaceData.h"

namespace Game {

void RaceCameraModuleShakingHands::OnStart() {
    AdoptParameters();
    home = {position, rotation, fov};
    time = CameraMotion::HandsDuration;
}

void RaceCameraModuleShakingHands::LateTick() {
    if (time >= CameraMotion::HandsDuration) {
        time = 0;
        from = {position, rotation, fov};
        to = {home.position + home.rotation * CameraMotion::RandomInSphere() * radius,
              home.rotation * AngleAxis(Random::Aside(-zAngleMax, zAngleMax), Forward), home.fov};
    }
    float share = Ease::SineInOut(time / CameraMotion::HandsDuration);
    position = Lerp(from.position, to.position, share);
    rotation = LerpRotation(from.rotation, to.rotation, share);
    fov = Lerp(from.fov, to.fov, share);
    time += Time::Delta();
}

Task<> RaceCameraModuleSteady::Play() {
    constexpr float Strength = 0.15f, CalmDown = 0.1f;
    const Quaternion rest = rotation;
    CameraMotion::Tremble tremble(rest, Strength);
    while (!Target().IsRunning()) {
        rotation = tremble.Next(Time::Delta());
        co_await NextFrame();
    }
    std::function<void(float)> calm = [&](float share) { rotation = LerpRotation(tremble.Strongest(), rest, share); };
    co_await CoroutineUtils::DoWithUpdate(CalmDown, calm);
    if (IsLineStart() || RaceRun::Current()->Description().Type == RaceType::Brake)
        co_await Seconds(raceCamera.raceSettings->watchTargetTime);
}

Task<> RaceCameraModuleMinigameVibro::Turn(Quaternion from, Quaternion to, float seconds) {
    std::function<void(float)> turn = [&](float share) { rotation = LerpRotation(from, to, share); };
    co_await CoroutineUtils::DoWithUpdate(seconds, turn);
}

Task<> RaceCameraModuleMinigameVibro::Play() {
    constexpr float TurnTime = 0.3f, BurnTime = 4, Cycle = 0.05f, Strength = 0.5f, FullRPM = 200;
    const CameraCutsceneItem key = raceCamera.assetDirty.pvpDragCutscene.second.to;
    const Quaternion before = rotation;
    const Trajectory& centre = *RaceRun::Current()->Centre();
    Aim(centre.TransformOffset(Target().trackProgressTime, key.lookAtOffset), key.zDelta);
    const Quaternion rest = rotation;
    co_await Turn(before, rest, TurnTime);

    auto burnout = Target().GetCarModifier<StartDragPlayerCarModifier>();
    float side = 1, cycle = Cycle;
    Quaternion shaken = rest;
    for (float time = 0; time < BurnTime; time += Time::Delta()) {
        if (cycle >= Cycle) {
            cycle = 0;
            side = -side;
            float degrees = side * Strength * burnout->WheelRPM() / FullRPM;
            shaken = rest * Euler(degrees, -degrees, 0);
        }
        rotation = LerpRotation(rest, shaken, Clamp01(cycle / Cycle));
        cycle += Time::Delta();
        co_await NextFrame();
    }
    co_await Turn(shaken, rest, TurnTime);
}

}  // namespace Game
