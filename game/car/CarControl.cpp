#include "game/car/CarControl.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/car/Car.h"
#include "game/car/DriftCarModifier.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RaceRun.h"
#include "game/car/RoadTriggers.h"
#include "game/car/Trajectory.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(CarControl)

// ----------------------------------------------------------------------------------------------------------- a step

void CarControl::OnFixedStep() {
    const SteppedPose begin = MainPose();
    CheckTransmission();
    if (IsRunning()) AnalizeControl();
    UpdateModifiers();
    UpdateCurrentParams();
    CalculateCarPhysics();
    UpdateDesiredParams();
    EndStep(begin);
}

// Contacts are looked for in each step, where the car is then. Whatever placed it within the step is part of its way.
void CarControl::EndStep(const SteppedPose& begin) {
    stepBegin = begin;
    Place(MainPose());
}

void CarControl::UpdateModifiers() {
    for (size_t i = 0; i < carModifiers.size(); ++i) carModifiers[i]->Update(Time::Delta());
}
void CarControl::UpdateCurrentParams() {
    speed = d_speed;
    velocity = d_velocity;
    acceleration = d_acceleration;
    breaking = d_breaking;
    wheelAngle = d_wheelAngle;
}
void CarControl::UpdateDesiredParams() {
    d_speed = speed;
    d_velocity = velocity;
    d_acceleration = acceleration;
    d_breaking = breaking;
    d_wheelAngle = wheelAngle;
}

void CarControl::AnalizeControl() {
    if (currentBrakeTrigger && speed > currentBrakeTrigger->resultSpeed) {
        if (!triggerBrake) maxBreaking = currentBrakeTrigger->CalculateBrakingByCurrentSpeed(speed);
        triggerBrake = true;
    } else {
        triggerBrake = false;
        maxBreaking = carParams->maxBraking;
    }
    isBreak = triggerBrake && speed >= minSpeed;
    bool isWanted = speed < minSpeed || (speed <= CurrentGear().MaxSpeed && !triggerBrake);
    isAccelerates = isWanted && !isFinished && gearChangeTimeout <= 0;
}

void CarControl::CountSlowingHit() {
    if (isFinished) return;
    if (Time::Game() - lastSlowingHit > 1) ++slowingHits;
    lastSlowingHit = Time::Game();
}

void CarControl::SetAccelerate(bool value) {
    isAccelerates = value;
    if (value) isBreak = false;
}
void CarControl::SetBreak(bool value) {
    isBreak = value;
    if (value) isAccelerates = false;
}

// ---------------------------------------------------------------------------------------------------------- gearbox

void CarControl::CheckTransmission() {
    if (gearChangeTimeout > 0) return;
    const List<Gear>& gears = carParams->transmission->gears;
    size_t current = static_cast<size_t>(currentGearIndex);
    if (currentGearIndex < gears.Count() - 1 && gears[current + 1].MinSpeed < speed) {
        if (isManualTransmissionControl)
            isAccelerates = false;
        else
            ApplyTransmission(currentGearIndex + 1);
    } else if (currentGearIndex > 0 && gears[current].MinSpeed > speed && !isManualTransmissionControl)
        ApplyTransmission(currentGearIndex - 1);
}

void CarControl::ApplyTransmission(int index) {
    if (index < 0 || index >= carParams->transmission->NumOfGears() || gearChangeTimeout > 0) return;
    if (index > currentGearIndex) {
        gearChangeTimeout = carParams->gearboxTime;
        car->Dispatch(EventTypeConstants::GEAR_CHANGE_SOUND);
        car->Dispatch(GearShiftPlayEvent(0.15f, 0.3f));
    }
    currentGearIndex = index;
    acceleration = 0;
}

void CarControl::SetParams(Ptr<CarParams> params) {
    carParams = std::move(params);
    maxBreaking = carParams->maxBraking;
    stepBreaking = carParams->stepBraking;
    maxSteering = carParams->maxSteering;
    startSlipTime = carParams->startSlipTime;
    ApplyTransmission(currentGearIndex);
}

// ------------------------------------------------------------------------------------------------------------ frames

void CarControl::OnFrame() {
    UpdateDriftCounters();
    ShowPose();
}

void CarControl::ShowPose() { Place(stepBegin.Shown(MainPose())); }

void CarControl::Place(const SteppedPose& pose) {
    Object().SetRotation(pose.rotation);
    Object().SetPosition(pose.position);
}

void CarControl::UpdateDriftCounters() {
    constexpr float FullAngle = 45;
    if (RaceRun::Current()->IsDecided()) return;
    if (driftCarModifier && driftCarModifier->Enabled()) {
        if (std::abs(driftingForcedAngle) > ZIGZAG_MIN_ANGLE) {
            if (lastDriftForcedAngle * driftingForcedAngle < 0) ++zigZagCount;
            lastDriftForcedAngle = driftingForcedAngle;
        }
    } else
        lastDriftForcedAngle = 0;

    if (driftingForcedAngle == 0) {
        drifMetersContinuous = 0;
        return;
    }
    float way = Time::Delta() * speed;
    drifMetersTotal += way;
    drifMetersContinuous += way;
    drifPointsCounter += way * std::abs(driftingForcedAngle) / FullAngle;
    drifMetersContinuousMax = std::max(drifMetersContinuousMax, drifMetersContinuous);
}

void CarControl::OnLateFrame() { RaycastRoadBorders(); }

void CarControl::RaycastRoadBorders() {
    offsetLeft = BorderDistance(-1, Tags::ROAD_BORDER_LEFT);
    offsetRight = BorderDistance(1, Tags::ROAD_BORDER_RIGHT);
}

// Where the car steers to, not where it is.
float CarControl::BorderDistance(int side, const char* tag) const {
    Vector3 place = Trajectory->GetPointAtTime(desiredTrajectoryTime);
    Vector3 beside = Trajectory->GetPointWithOffsetByTime(desiredTrajectoryTime, static_cast<float>(side));
    auto hit = Physics::Cast(place + Up, beside - place, TRAJECTORY_OFFSET_MAX, Layers::TRACK_BORDER.Mask());
    return hit && hit->collider.Object().tag == tag ? hit->distance - BORDER_GAP : TRAJECTORY_OFFSET_MAX;
}

float CarControl::RoadBump(float ahead) const {
    const Game::Trajectory* bumps = RaceRun::Current()->Bumps();
    return bumps ? bumps->GetPointAtTime(bumps->AdvanceTrackTime(trajectoryTime, ahead)).y : 0;
}

// --------------------------------------------------------------------------------------------------------- placement

void CarControl::ResetParams() {
    carParams->Recalculate();
    speed = minSpeed = acceleration = breaking = drifting = wheelAngle = 0;
    velocity = Vector3(0);
    finishElapsedTime = NotFinished;
    slowingHits = zigZagCount = 0;
    drifPointsCounter = drifMetersTotal = drifMetersContinuous = drifMetersContinuousMax = 0;
    isStarted = RaceRun::Current()->Description().StartType != RaceStartType::Standing;
    isFinished = triggerBrake = isOverrun = isAccelerates = isBreak = false;
    isNitro = false;  // a car that was hidden while its nitro ran would keep it
    UpdateDesiredParams();
}

void CarControl::ResetPositionAndRotation(float time) {
    currentTrajectoryOffset = trajectoryOffset = 0;
    SetPositionAndRotation(time);
}

void CarControl::SetPositionAndRotation(float time) {
    trajectoryTime = time;
    Vector3 place = Trajectory->GetPointAtTime(time);
    currentClosestTrackPosition = place;
    trackProgressTime = RaceRun::Current()->Centre()->GetTimeByPos(place, 0.8f * time, 1.2f * time, 0.001f);
    float ahead = Trajectory->AdvanceTrackTime(time, GetDesiredDistance());
    currentDesiredTrackPosition = Trajectory->GetPointWithOffsetByTime(ahead, currentTrajectoryOffset);
    SetPositionAndRotation(place, LookRotation(Normalized(currentDesiredTrackPosition - place)));
}

void CarControl::SetPositionAndRotation(Vector3 position, Quaternion rotation) {
    mainPosition = position;
    mainRotation = rotation;
    stepBegin = MainPose();
    Place(stepBegin);
}

// ------------------------------------------------------------------------------------------------------------- nitro

void CarControl::ActivateNitro() {
    if (IsRunning() && !isNitro) StartTask(Nitro());
}

Task<> CarControl::Nitro() {
    auto nitro = GetCarModifier<NitroCarModifier>();
    if (!nitro || !nitro->CanStart()) co_return;
    isNitro = true;
    nitro->Start();
    EventManager::DispatchEvent(EventTypeConstants::NITRO_ACTIVATE_ATTEMPT);
    while (nitro->Enabled()) co_await NextFixedStep();
    isNitro = false;
}

}  // namespace Game
