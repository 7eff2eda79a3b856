#include "game/camera/RaceCameraConfigAsset.h"

namespace Game {

FIELDS(CameraCutsceneItem, offset, lookAtOffset, fov, zDelta)
FIELDS(PlayerStartCareerCutscene, trajectory, line, piloton)
FIELDS(RivalStartCareerCutscene, trajectory, first, last, curve, animationTime)
FIELDS(CameraShot, from, to, animationTime, curve)
FIELDS(PvPDragCutscene, first, second, third, thirdAnimationTime, thirdCurve)
FIELDS(RaceCameraRaceSettings, name, carSize, targetOffset, minDistance, maxDistance, xAngle, yAngle, axisZAngleMax,
       axisZAngleMultiplier, axisZInputAddAngle, fovStart, fovDefault, fovNitro, watchTargetTime, reachTargetTime,
       reachTargetCurve, rotationDampeningX, rotationDampeningY, rotationDampeningZ, positionDampening, shakesCount,
       shakeRadius, shakeRadiusReduce, shakeTime)
FIELDS(RaceCameraRaceDragSettings, targetOffsetX, targetOffsetY, targetOffsetZ, minDistance, maxDistance, xAngle,
       yAngle, zAngle, fovDefault, rotationDampening, positionDampening)
FIELDS(RaceCameraConfigAsset, playerStartMovingLookAt, rivalsStartCutscenes, playerStartCutscenes,
       playerStartBrakeCutscenes, finishCutscene, pvpDragCutscene, raceSettings, raceSettingsDrag, raceSettingsBrake)

Vector3 RaceCameraRaceDragSettings::OffsetAt(float progress) const {
    return {targetOffsetX.Evaluate(progress), targetOffsetY.Evaluate(progress), targetOffsetZ.Evaluate(progress)};
}
Vector3 RaceCameraRaceDragSettings::AnglesAt(float progress) const {
    return {xAngle.Evaluate(progress), yAngle.Evaluate(progress), zAngle.Evaluate(progress)};
}

}  // namespace Game
