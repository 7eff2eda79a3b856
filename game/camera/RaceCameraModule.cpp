#include "game/camera/RaceCameraModule.h"

#include "game/camera/RaceCamera.h"
#include "game/car/CarControl.h"

namespace Game {

void RaceCameraModule::Start() {
    if (isActive) return;
    isActive = true;
    OnStart();
}
void RaceCameraModule::Stop() {
    if (!isActive) return;
    isActive = false;
    OnStop();
}
Task<> RaceCameraModule::Wait() {
    while (isActive) co_await NextFrame();
}

void RaceCameraModule::AdoptParameters() {
    position = raceCamera.Object().Position();
    rotation = raceCamera.Object().Rotation();
    fov = raceCamera.View();
}

CarControl& RaceCameraModule::Target() const { return *raceCamera.target; }
SteppedPose RaceCameraModule::TargetPose() const {
    return {Target().Object().Position(), Target().Object().Rotation()};
}
Vector3 RaceCameraModule::CarPoint(Vector3 offset) const {
    const SteppedPose car = TargetPose();
    return car.position + car.rotation * offset;
}
Vector3 RaceCameraModule::FollowedOffset() const {
    return raceCamera.raceSettings->targetOffset + Right * (Target().driftingForcedAngle / Target().wheelAngleMax);
}

void RaceCameraModule::Aim(Vector3 at, float roll) {
    rotation = LookRotation(at - position) * AngleAxis(roll, Forward);
}
void RaceCameraModule::Show(const CameraCutsceneItem& key, Vector3 at) {
    fov = key.fov;
    Aim(at, key.zDelta);
}
CameraCutsceneItem RaceCameraModule::Between(const CameraCutsceneItem& from, const CameraCutsceneItem& to,
                                             float share) {
    return {Lerp(from.offset, to.offset, share), Lerp(from.lookAtOffset, to.lookAtOffset, share),
            Lerp(from.fov, to.fov, share), Lerp(from.zDelta, to.zDelta, share)};
}

void RaceCameraAnimation::OnStart() {
    AdoptParameters();
    animation = raceCamera.StartTask(Run());
}
Task<> RaceCameraAnimation::Run() {
    co_await Play();
    isActive = false;
}

}  // namespace Game
