#include "game/camera/FinishCameraModules.h"

#include "game/camera/RaceCamera.h"
#include "game/car/CarControl.h"
#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"

namespace Game {

namespace {

constexpr float Roll = -8;

Quaternion RoadAt(const Trajectory& line, int index) {
    return LookRotation(Normalized(line.GetPointByIndex(index) - line.GetPointByIndex(index - 1)));
}

// So many metres ahead of the car, on its own line.
Vector3 Ahead(const CarControl& car, float metres, Vector3 offset) {
    const Trajectory& lane = *car.Trajectory;
    int index = lane.GetIndexAtTime(lane.AdvanceTrackTime(car.trajectoryTime, metres));
    return lane.GetPointWithOffsetByIndex(index, car.currentTrajectoryOffset) + RoadAt(lane, index) * offset;
}

}  // namespace

void RaceCameraModuleFinish1::OnStart() {
    position = Ahead(Target(), 40, {3, 2, 0});
    fov = 30;
    // Time may have run out in its midst: it would drive through the camera, and he into it with nobody steering.
    RaceRun::Current()->HideTraffic();
    LateTick();
}
void RaceCameraModuleFinish1::LateTick() { Aim(CarPoint(raceCamera.assetDirty.finishCutscene.lookAtOffset), Roll); }

void RaceCameraModuleFinish2::OnStart() {
    constexpr float BehindFinish = 70, AheadOfCar = 35;
    AdoptParameters();
    const Trajectory& centre = *RaceRun::Current()->Centre();
    float finish = RaceRun::Current()->FinishTime();
    bool isThrough = RaceRun::Current()->IsWon() || Target().trajectoryTime >= finish;
    int index = centre.GetIndexAtTime(isThrough ? centre.AdvanceTrackTime(finish, BehindFinish)
                                                : centre.AdvanceTrackTime(Target().trackProgressTime, AheadOfCar));
    position = centre.GetPointByIndex(index) + RoadAt(centre, index) * Up;
    fov = 28;
}
void RaceCameraModuleFinish2::LateTick() { Aim(CarPoint({0, 0.6f, 0}), -10); }

void RaceCameraModuleFinishBrake::OnStart() {
    constexpr Vector3 positionOffsetWin(10, 1, 0), positionOffsetLoose(5, 1, 0);
    constexpr float distanceTrajectoryWin = 5, distanceTrajectoryLoose = 10;
    AdoptParameters();
    const bool isWon = RaceRun::Current()->IsWon();
    const Trajectory& line = *Target().Trajectory;
    const float metres = isWon ? distanceTrajectoryWin : distanceTrajectoryLoose;
    TrajectoryPointTransform place = line.GetTransformByTime(line.AdvanceTrackTime(Target().trajectoryTime, metres));
    Quaternion backwards = place.rotation * AngleAxis(180, Up);
    position = place.position + backwards * (isWon ? positionOffsetWin : positionOffsetLoose);
    fov = 28;
}
void RaceCameraModuleFinishBrake::LateTick() { Aim(CarPoint({0, 0.6f, 0}), -10); }

void RaceCameraModuleTutorial::Modify(float distance, Vector3 offset) {
    position = Ahead(Target(), distance, offset);
    fov = 30;
}
void RaceCameraModuleTutorial::LateTick() { Aim(CarPoint(raceCamera.assetDirty.finishCutscene.lookAtOffset), Roll); }

}  // namespace Game
