#include "game/camera/FollowCameraModules.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/camera/CameraMotion.h"
#include "game/camera/RaceCamera.h"
#include "game/car/Car.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"

namespace Game {

namespace {

// As far as the speed asks for, and faster there when it is much too far away.
float FollowDistance(float now, float least, float most, float speed, float dampening, float seconds) {
    constexpr float FullSpeed = 100;
    float wanted = Clamp(least + speed / FullSpeed * (most - least), least, most);
    return Lerp(now, wanted, dampening * Clamp(std::abs(now / most), 1.f, 3.f) * seconds);
}

}  // namespace

float PitchWobble::Next(float seconds) {
    constexpr float Every = 0.12f, Most = 3.5f;
    if (time >= Every) {
        time = 0;
        angleAddition = std::fmod(angleAddition + Random::Aside(2.f, 5.5f), Most);
    }
    time += seconds;
    return angleAddition;
}

// -------------------------------------------------------------------------------------------------------------- steps

SteppedPose RaceCameraModuleDuringRace::TargetPose() const {
    return {Target().MainPosition(), Target().MainRotation()};
}

void RaceCameraModuleDuringRace::OnStop() {
    animation.Stop();
    raceCamera.IsFollowing = false;
    listening.clear();
}

Task<> RaceCameraModuleDuringRace::Follow() {
    // The picture shows the car a little behind the place that its steps have reached.
    position += Target().MainPosition() - Target().Object().Position();
    isInSteps = true;
    Jump();
    OnFollow();
    while (!Target().isFinished) {
        Step(Time::FixedStep());
        EndStep();
        co_await NextFixedStep();
    }
    isInSteps = false;
}
void RaceCameraModuleDuringRace::EndStep() {
    stepBegin = std::exchange(stepEnd, {{position - Target().MainPosition(), rotation}, fov});
}
void RaceCameraModuleDuringRace::Jump() {
    EndStep();
    stepBegin = stepEnd;
}

RaceCameraModule::Pose RaceCameraModuleDuringRace::Shown() const {
    if (!isInSteps || !raceCamera.target) return RaceCameraModule::Shown();
    const SteppedPose beside = stepBegin.pose.Shown(stepEnd.pose);
    return {Target().Object().Position() + beside.position, beside.rotation,
            Lerp(stepBegin.fov, stepEnd.fov, Time::StepShare())};
}

// ----------------------------------------------------------------------------------------------------- regular, drift

void RaceCameraModuleDuringRegularRace::OnNitro(const NitroActiveEvent& event) { Widen(event.Active); }

void RaceCameraModuleDuringRegularRace::Widen(bool isNitro) {
    const RaceCameraRaceSettings& settings = *raceCamera.raceSettings;
    fovRaceDesired = isNitro ? settings.fovNitro : settings.fovDefault;
}

void RaceCameraModuleDuringRegularRace::OnStart() {
    AdoptParameters();
    animation = raceCamera.StartTask(Follow());
    raceCamera.IsFollowing = true;
    using Module = RaceCameraModuleDuringRegularRace;
    listening.emplace_back(EventManager::Instance(), PlayerCarDamageEvent::ID, EventHandler(this, &Module::OnDamage));
    listening.emplace_back(*Target().car.Lock(), NitroActiveEvent::ID, EventHandler(this, &Module::OnNitro));
}

void RaceCameraModuleDuringRegularRace::OnFollow() {
    settings = raceCamera.raceSettings;
    wobble = {};
    totalTime = 0, nextWaitTime = 6, waitTime = 4;
    Vector3 angles = ToEuler(rotation);
    xAngle = desiredXAngle = angles.x;
    yAngle = desiredYAngle = angles.y;
    zAngle = desiredZAngle = angles.z;
    Widen(Target().isNitro);  // it may burn since the start
    // The last shot may have looked at another point of the car: it goes on from there, or the car would leap.
    const Vector3 way = rotation * Forward;
    distanceCurrent = Dot(CarPoint(FollowedOffset()) - position, way);
    offsetCurrent = Inverse(Target().MainRotation()) * (position + way * distanceCurrent - Target().MainPosition());
}

void RaceCameraModuleDuringRegularRace::PlaceBehind(float seconds) {
    const RaceCameraRaceSettings& settings = *raceCamera.raceSettings;
    rotation = Euler(xAngle, yAngle, zAngle);
    distanceCurrent = FollowDistance(distanceCurrent, settings.minDistance, settings.maxDistance, Target().Speed(),
                                     settings.positionDampening, seconds);
    if (shake.Done()) offsetCurrent = Lerp(offsetCurrent, FollowedOffset(), seconds);
    position = CarPoint(offsetCurrent) - rotation * Forward * distanceCurrent;
}

void RaceCameraModuleDuringRegularRace::Modify() {
    constexpr float AtOnce = 1000;
    if (!isActive) return;
    shake.Stop();  // it goes about the point of the old view
    Widen(Target().isNitro);
    xAngle = desiredXAngle = raceCamera.raceSettings->xAngle;
    yAngle = desiredYAngle = raceCamera.raceSettings->yAngle + RoadHeading();
    PlaceBehind(AtOnce);
    Jump();
}

void RaceCameraModuleDuringRegularRace::Step(float seconds) {
    Nod(seconds);
    Lean();
    desiredYAngle = settings->yAngle + RoadHeading();
    xAngle =
        LerpAngle(xAngle, desiredXAngle + ToEuler(Target().MainRotation()).x, seconds * settings->rotationDampeningX);
    TurnTo(*settings, seconds);
    fov = Lerp(fov, fovRaceDesired, 2 * seconds);
    PlaceBehind(seconds);
}

void RaceCameraModuleDuringRegularRace::Nod(float seconds) {
    float addition = wobble.Next(seconds);
    if (totalTime < nextWaitTime && IsNodding())
        desiredXAngle = settings->xAngle + addition;
    else if (!IsNodding() || std::abs(DeltaAngle(ToEuler(rotation).x, desiredXAngle)) < 1)
        desiredXAngle = settings->xAngle;
    if (totalTime > nextWaitTime + waitTime) {
        nextWaitTime = totalTime + Random::Aside(3.f, 5.f);
        waitTime = Random::Aside(1.f, 3.f);
    }
    totalTime += seconds;
}

// Into bends, and with the player's steering.
void RaceCameraModuleDuringRegularRace::Lean() {
    const CarControl& car = Target();
    float most = settings->axisZAngleMax;
    if (IsTilted())
        desiredZAngle = 0;
    else if (car.steeringInput != 0 && car.isCanDriveLeftRight)
        desiredZAngle = Clamp(desiredZAngle - Sign(car.steeringInput) * settings->axisZInputAddAngle, -most, most);
    else {
        float share = std::abs(car.WheelAngle()) * settings->axisZAngleMultiplier / car.wheelAngleMax;
        desiredZAngle = -Lerp(0, most, share) * Sign(car.WheelAngle());
    }
}

bool RaceCameraModuleDuringRegularRace::IsTilted() const {
    CarInputMode mode = GlobalData::GameSettings->InputMode;
    return mode == CarInputMode::AccelSteer_SwipeOneND || mode == CarInputMode::AccelSteer_ButtonsND;
}
float RaceCameraModuleDuringRegularRace::RoadHeading() const {
    return ToEuler(LerpRotation(Target().MainRotation(), Target().trajectoryRotation, 0.5f)).y;
}
void RaceCameraModuleDuringRegularRace::TurnTo(const RaceCameraRaceSettings& settings, float seconds) {
    constexpr float TiltedSpeed = 80;
    yAngle = LerpAngle(yAngle, desiredYAngle, seconds * settings.rotationDampeningY);
    zAngle = IsTilted() ? MoveTowardsAngle(zAngle, desiredZAngle, TiltedSpeed * seconds)
                        : LerpAngle(zAngle, desiredZAngle, seconds * settings.rotationDampeningZ);
}

float RaceCameraModuleDuringDriftRace::RoadHeading() const { return ToEuler(Target().trajectoryRotation).y; }
void RaceCameraModuleDuringDriftRace::TurnTo(const RaceCameraRaceSettings& settings, float seconds) {
    yAngle = LerpAngle(yAngle, desiredYAngle, seconds * settings.rotationDampeningZ);
    zAngle = LerpAngle(zAngle, desiredZAngle, seconds * settings.rotationDampeningY);
}

bool RaceCameraModuleDuringBrakeRace::IsNodding() const { return Target().Speed() > 0; }

void RaceCameraModuleDuringRegularRace::OnDamage() {
    if (shake.Done()) shake = raceCamera.StartTask(Shake());
}

Task<> RaceCameraModuleDuringRegularRace::Shake() {
    const Ptr<RaceCameraRaceSettings> settings = raceCamera.raceSettings;
    float radius = settings->shakeRadius, total = settings->shakeTime / settings->shakesCount;
    for (float left = settings->shakesCount; left >= 1; --left) {
        Vector3 from = offsetCurrent, to = settings->targetOffset;
        if (left >= 2) to += Normalized(CameraMotion::RandomInSphere()) * radius;
        for (float time = 0; time < total; time += Time::FixedStep()) {
            offsetCurrent = Lerp(from, to, time / total);
            co_await NextFixedStep();
        }
        radius *= settings->shakeRadiusReduce;
    }
}

// --------------------------------------------------------------------------------------------------------------- drag

void RaceCameraModuleDuringDragRace::OnNitro(const NitroActiveEvent& event) {
    if (event.Active) nitroAddAngle = 20;
}

void RaceCameraModuleDuringDragRace::OnStart() {
    const RaceCameraRaceDragSettings& settings = raceCamera.assetDirty.raceSettingsDrag;
    RaceCameraModuleDuringRace::OnStart();
    angles = settings.AnglesAt(0);
    offsetCurrent = settings.OffsetAt(0);
    fov = settings.fovDefault;
    distanceCurrent = settings.minDistance;
    shakeHandsTime = CameraMotion::HandsDuration;
    Place();
    using Module = RaceCameraModuleDuringDragRace;
    listening.emplace_back(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
                           EventHandler(this, &Module::OnPhaseChanged));
    listening.emplace_back(*Target().car.Lock(), NitroActiveEvent::ID, EventHandler(this, &Module::OnNitro));
}

void RaceCameraModuleDuringDragRace::Place() {
    rotation = Target().MainRotation() * Euler(angles);
    position = CarPoint(offsetCurrent) - rotation * Forward * distanceCurrent;
}

void RaceCameraModuleDuringDragRace::LateTick() {
    constexpr float Radius = 0.2f;  // metres, and degrees
    if (RaceRun::Current()->Phase() != RacePhase::Ready) return;
    if (shakeHandsTime >= CameraMotion::HandsDuration) {
        shakeHandsTime = 0;
        shakeHandsPrevPosition = std::exchange(shakeHandsNextPosition, CameraMotion::RandomInSphere() * Radius);
        shakeHandsPrevRotation = std::exchange(shakeHandsNextRotation, CameraMotion::RandomInSphere() * Radius);
    }
    const RaceCameraRaceDragSettings& settings = raceCamera.assetDirty.raceSettingsDrag;
    float share = Ease::SineInOut(shakeHandsTime / CameraMotion::HandsDuration);
    angles = settings.AnglesAt(0) + Lerp(shakeHandsPrevRotation, shakeHandsNextRotation, share);
    offsetCurrent = settings.OffsetAt(0) + Lerp(shakeHandsPrevPosition, shakeHandsNextPosition, share);
    Place();
    shakeHandsTime += Time::Delta();
}

void RaceCameraModuleDuringDragRace::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Steady) animation = raceCamera.StartTask(Steady());
}

Task<> RaceCameraModuleDuringDragRace::Steady() {
    CameraMotion::Tremble tremble(raceCamera.Object().Rotation(), 0.15f);
    while (!Target().IsRunning()) {
        rotation = tremble.Next(Time::Delta());
        co_await NextFrame();
    }
    raceCamera.IsFollowing = true;
    co_await Follow();
}

void RaceCameraModuleDuringDragRace::OnFollow() {
    wobble = {};
    addition = Vector3(0);
    steady = {position, rotation, fov};
}

void RaceCameraModuleDuringDragRace::Step(float seconds) {
    constexpr float ShiftZoom = 15;                // while a gear is changed
    constexpr float TurnSpeed = 5, MoveSpeed = 3;  // from where the last shot left it
    const RaceCameraRaceDragSettings& settings = raceCamera.assetDirty.raceSettingsDrag;
    const float start = Target().startTime, finish = RaceRun::Current()->FinishTime();
    const float progress = (Target().trackProgressTime - start) / (finish - start);
    addition.x = LerpAngle(addition.x, wobble.Next(seconds), seconds * settings.rotationDampening);
    addition.y = LerpAngle(addition.y, nitroAddAngle, seconds * 0.5f);
    angles = settings.AnglesAt(progress) + addition;
    offsetCurrent = settings.OffsetAt(progress);
    float zoom = Target().gearChangeTimeout > 0 ? ShiftZoom : 0;
    fov = Lerp(fov, settings.fovDefault - zoom, seconds);
    distanceCurrent = FollowDistance(distanceCurrent, settings.minDistance, settings.maxDistance, Target().Speed(),
                                     settings.positionDampening, seconds);
    Place();
    if (steady) {
        leftoverRotation = Inverse(rotation) * steady->rotation;
        leftoverOffset = steady->position - position;
        steady.reset();
    }
    rotation = rotation * leftoverRotation;
    position += leftoverOffset;
    leftoverRotation = RotateTowards(leftoverRotation, NoRotation, TurnSpeed * seconds);
    leftoverOffset = MoveTowards(leftoverOffset, Vector3(0), MoveSpeed * seconds);
}

}  // namespace Game
