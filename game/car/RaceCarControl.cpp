#include "game/car/RaceCarControl.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/car/Car.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RaceRun.h"
#include "game/car/RoadTriggers.h"
#include "game/car/Trajectory.h"
#include "game/frame/Layers.h"
#include "game/frame/MathUtils.h"
#include "game/presentation/CarEvents.h"

namespace Game {

FIELDS(RaceCarControl)

namespace {
bool IsZero(Vector3 v) { return v == Vector3(0); }
}  // namespace

// ------------------------------------------------------------------------------------------------------------ motion

void RaceCarControl::CalculateCarPhysics() {
    const float aside = std::exchange(slide, 0.f);
    if (!isCalcPhysics) return;
    if (trajectoryTime >= EndOfLane()) return CountFinish();
    SlideAside(aside);
    FollowLane();
    ChangeSpeed();
    ChangeOffset();
    FollowOffset();
    TurnVelocity();
    MoveBody();
}

// The body, and the line that it follows, or it would steer back at once.
void RaceCarControl::SlideAside(float metres) {
    if (metres == 0 || !IsHeldByWalls()) return;
    mainPosition += trajectoryRotation * Right * metres;
    for (float* offset : {&trajectoryOffset, &currentTrajectoryOffset})
        *offset = Clamp(*offset + metres, -offsetLeft, offsetRight);
}

void RaceCarControl::FollowLane() {
    const Game::Trajectory& lane = *Trajectory;
    const float offset = DrivenOffset();
    currentClosestTrajectoryPosition = lane.GetClosestPosition(mainPosition, trajectoryTime, trajectoryTime);
    currentClosestTrackPosition = lane.GetPointWithOffsetByTime(trajectoryTime, offset);
    trackProgressTime = RaceRun::Current()->Centre()->GetClosestTime(mainPosition, trackProgressTime);
    desiredTrajectoryTime = lane.AdvanceTrackTime(trajectoryTime, GetDesiredDistance());
    currentDesiredTrackPosition = lane.GetPointWithOffsetByTime(desiredTrajectoryTime, offset);
    wheelAngle = IsZero(velocity)
                     ? StandingWheelAngle()
                     : MathUtils::GetAngle(mainPosition, currentDesiredTrackPosition, mainPosition + velocity) *
                           RadiansToDegrees;
}

void RaceCarControl::ChangeSpeed() {
    float seconds = Time::Delta();
    if (!isOverrun && isAccelerates) {
        acceleration = MaxAcceleration();
        breaking = 0;
        speed += seconds * acceleration * carParams->grip;
    } else if (!isOverrun && isBreak) {
        acceleration = 0;
        breaking = maxBreaking;
        speed -= seconds * maxBreaking;
    }
    if (gearChangeTimeout > 0) gearChangeTimeout -= seconds;
    if (trajectoryTime < finishTime)
        speed = Clamp(speed, minSpeed, isNitro ? carParams->speedMax * 2 : carParams->speedMax);
}

float RaceCarControl::Lateral(float rate) const {
    constexpr float Standing = 0.1f;
    return Lerp(Standing, Time::Delta() * rate, speed / MaxSpeed());
}

// Where the driver wants to be beside the lane. Going there gets faster while the wheel is held, and slower afterwards.
void RaceCarControl::ChangeOffset() {
    constexpr float Drifts = 0.1f, RunOut = 3;
    float& offset = trajectoryOffset;
    bool canSteer = !isDrifting && isCanDriveLeftRight;
    if (canSteer && steeringInput < 0 && offset >= -offsetLeft) {
        trajectoryOffsetStepLeft = SteeringStep(trajectoryOffsetStepLeft);
        trajectoryOffsetStepRight = 0;
        offset -= Lateral(trajectoryOffsetStepLeft);
    } else if (canSteer && steeringInput > 0 && offset <= offsetRight) {
        trajectoryOffsetStepRight = SteeringStep(trajectoryOffsetStepRight);
        trajectoryOffsetStepLeft = 0;
        offset += Lateral(trajectoryOffsetStepRight);
    } else if (drifting > Drifts || offset < -offsetLeft || offset > offsetRight) {
        trajectoryOffsetStepLeft = trajectoryOffsetStepRight = 0;
        offset = MoveTowards(offset, 0, Lateral(TRAJECTORY_OFFSET_RETURN_STEP));
    } else {
        trajectoryOffsetStepLeft = MoveTowards(trajectoryOffsetStepLeft, 0, RunOut);
        trajectoryOffsetStepRight = MoveTowards(trajectoryOffsetStepRight, 0, RunOut);
        if (trajectoryOffsetStepLeft > 0) offset -= Lateral(trajectoryOffsetStepLeft);
        if (trajectoryOffsetStepRight > 0) offset += Lateral(trajectoryOffsetStepRight);
    }
    offset = Clamp(offset, -offsetLeft, offsetRight);
}

void RaceCarControl::FollowOffset() {
    constexpr float TurnSpeed = 150, ReturnSpeed = 10, Most = 20;  // of the front wheels, degrees
    float seconds = Time::Delta();
    float& offset = currentTrajectoryOffset;
    if (trajectoryOffset < offset) {
        offset = std::max(offset - Lateral(trajectoryOffsetStepLeft), trajectoryOffset);
        trajectoryOffsetStepRight = 0;
        fakeWheelAngle -= TurnSpeed * seconds;
    } else if (trajectoryOffset > offset) {
        offset = std::min(offset + Lateral(trajectoryOffsetStepRight), trajectoryOffset);
        trajectoryOffsetStepLeft = 0;
        fakeWheelAngle += TurnSpeed * seconds;
    } else
        fakeWheelAngle = Lerp(fakeWheelAngle, 0, ReturnSpeed * seconds);
    fakeWheelAngle = Clamp(fakeWheelAngle, -Most, Most);
}

// A slow car needs room to turn, too, or a push aside would throw it and the picture round at once. Who stands has
// nothing to turn and sets off at once: a way too short to tell its direction would turn the body anywhere.
void RaceCarControl::TurnVelocity() {
    constexpr float TightestBend = 5;  // metres, its radius
    const float room = speed * speed / TightestBend * Time::Delta(),
                most = IsZero(velocity) ? maxSteering : std::min(maxSteering, room);
    Vector3 desired = Normalized(currentDesiredTrackPosition - mainPosition) * speed;
    velocity = Normalized(velocity) * speed;
    if (!IsZero(velocity)) trajectoryRotation = LookRotation(velocity);
    Vector3 change = desired - velocity;
    float length = Length(change);
    velocity += length > most ? change / length * most : change;
}

void RaceCarControl::MoveBody() {
    constexpr float DriftsFrom = 10;  // degrees
    float seconds = Time::Delta();
    drifting = Clamp01(drifting + (std::abs(wheelAngle) > DriftsFrom ? seconds : -seconds));
    if (!IsZero(velocity)) {
        float turn = wheelAngle * drifting + driftingForcedAngle + wobbleAngle;
        mainRotation = LookRotation(Normalized(velocity)) * AngleAxis(Clamp(turn, -wheelAngleMax, wheelAngleMax), Up);
    }
    mainPosition += velocity * seconds * startSlipCoeff;
    if (IsHeldByWalls()) StayOnRoad();
    mainPosition.y = std::max(mainPosition.y, currentClosestTrackPosition.y);
}

// No table can promise that a car gets round a bend: it may be faster, or be pushed there. So its side comes as far as
// the wall, which turns the car along, and never beyond.
void RaceCarControl::StayOnRoad() {
    constexpr float Turning = 0.2f;  // share of its way outwards that the wall takes in one step
    const auto lane = Trajectory->GetTransformByTime(Trajectory->GetClosestTime(mainPosition, trajectoryTime));
    const Vector3 right = lane.rotation * Right;
    const float side = Dot(mainPosition - lane.position, right), gap = halfWidth - BORDER_GAP;
    const float beyond = side - Clamp(side, gap - offsetLeft, offsetRight - gap);
    if (beyond == 0) return;
    mainPosition -= right * beyond;
    if (float outwards = Dot(velocity, right); outwards * beyond > 0) velocity -= right * outwards * Turning;
}

float RaceCarControl::NitroAtStart() {
    return RaceRun::Current()->Description().StartType == RaceStartType::Standing ? 1 : 0.2f;
}

void RaceCarControl::ResetParams() {
    CarControl::ResetParams();
    if (auto nitro = GetCarModifier<NitroCarModifier>()) nitro->SetPercents(NitroAtStart());
}

void RaceCarControl::CountFinish() {
    if (!isFinished) RaceRun::Current()->Finish(*car.Lock());
}

// ---------------------------------------------------------------------------------------------------------- triggers

void RaceCarControl::OnContactEnter(const Contact& contact) {
    SceneObject& trigger = contact.other.Object();
    if (trigger.tag == Tags::FINISH_POINT) return CountFinish();
    EnterSpecialTrigger(trigger);
    if (trigger.layer != Layers::TRIGGERS) return;
    if (auto* hint = trigger.Find<PlayerHintTrigger>()) {
        bool isDrift = trigger.tag == Tags::DRIFT;
        isNitroHint = trigger.tag == Tags::NITRO;
        CanDriftLeft = isDrift && hint->TrackDirection == static_cast<int>(Sides::left);
        CanDriftRight = isDrift && hint->TrackDirection == static_cast<int>(Sides::right);
    } else if (auto* brake = trigger.Find<BrakeTrigger>()) {
        currentBrakeTrigger = brake;
        car->Dispatch(MultiplerLightEvent(MultiplerLightEvent::Unchanged, 1));
    }
}

void RaceCarControl::OnContactExit(const Contact& contact) {
    constexpr float RearLight = 0.3f;
    SceneObject& trigger = contact.other.Object();
    if (trigger.layer != Layers::TRIGGERS) return;
    if (trigger.Find<BrakeTrigger>()) {
        currentBrakeTrigger = nullptr;
        car->Dispatch(MultiplerLightEvent(MultiplerLightEvent::Unchanged, RearLight));
    }
    if (!trigger.Find<PlayerHintTrigger>()) return;
    if (trigger.tag == Tags::NITRO) isNitroHint = false;
    if (trigger.tag == Tags::DRIFT) CanDriftLeft = CanDriftRight = false;
}

}  // namespace Game
