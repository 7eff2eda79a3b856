#include "game/car/TrafficCarControl.h"

#include "engine/core/Time.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceRun.h"
#include "game/car/RoadTriggers.h"
#include "game/car/Thrown.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(TrafficCarControl, type)
FIELDS(TrafficCollider, carSideType)
FIELDS(TrafficCarSlalomTrigger, side)

// -------------------------------------------------------------------------------------------------------------- cars

void TrafficCarControl::OnCreated() {
    Listen(EventManager::Instance(), TrafficTriggerEvent::RUN, &TrafficCarControl::RunTriggerHandler);
}

void TrafficCarControl::Init(const TrafficPoint& point) {
    trafficInfo = point;
    trajectory = TrajectoryController::Instance()->GetLaneTrajectory(point.trajectoryId);
    parent = Object().Parent();
    for (auto* trigger : Object().FindAll<TrafficCarSlalomTrigger>(true)) {
        SideTypes side = trigger->side;
        trigger->isActive = side == SideTypes::Front  ? point.frontPrize
                            : side == SideTypes::Back ? point.rearPrize
                            : side == SideTypes::Left ? point.leftPrize
                                                      : point.rightPrize;
    }
    Reset();
}

void TrafficCarControl::Reset() {
    isRunning = isCrashed = isCounted = false;
    Thrown::TakeBack(Object(), parent.Get());
    SetStartPos(trafficInfo.time);
    Object().SetActive(true);
    for (auto* side : Object().FindAll<TrafficCollider>(true)) side->Object().SetActive(true);
    for (auto* trigger : Object().FindAll<TrafficCarSlalomTrigger>(true)) trigger->Reset();
}

void TrafficCarControl::SetStartPos(float time) {
    trajectoryTime = time;
    main.position = trajectory->GetPointAtTime(time);
    float ahead = trajectory->AdvanceTrackTime(time, static_cast<float>(trafficInfo.direction));
    Vector3 way = Normalized(trajectory->GetPointAtTime(ahead) - main.position);
    if (way != Vector3(0)) main.rotation = LookRotation(way);
    stepBegin = main;
    Place(main);
}

void TrafficCarControl::Place(const SteppedPose& pose) {
    Object().SetRotation(pose.rotation);
    Object().SetPosition(pose.position);
}

void TrafficCarControl::OnFrame() {
    if (trafficInfo.triggerId == -1 && RaceRun::Current()->Phase() == RacePhase::Go) isRunning = true;
    if (!isCrashed) Place(stepBegin.Shown(main));
}

void TrafficCarControl::OnFixedStep() {
    if (!isRunning || isCrashed) return;
    stepBegin = main;
    float metres = Time::Delta() * trafficInfo.speed * static_cast<float>(trafficInfo.direction);
    trajectoryTime = trajectory->AdvanceTrackTime(trajectoryTime, metres);
    Vector3 place = trajectory->GetPointAtTime(trajectoryTime);
    Vector3 way = Normalized(place - main.position);
    if (way != Vector3(0)) main.rotation = LookRotation(way);
    main.position = place;
    Place(main);  // contacts are looked for after this step
}

void TrafficCarControl::RunTriggerHandler(const TrafficTriggerEvent& event) {
    if (event.Id == trafficInfo.triggerId) isRunning = true;
}

void TrafficCarControl::Crash(int state, SceneObject& by) {
    constexpr float Back = 90;
    constexpr int Off = 5;  // of the animator
    isCrashed = true;
    EndSlalom();
    const std::optional<float> off = Thrown::WayOffRoad(by);
    Thrown::Throw(Object(), by, off ? Off : state, off.value_or(Back));
}

void TrafficCarControl::Deactivate() {
    Thrown::TakeBack(Object(), parent.Get());
    Object().SetActive(false);
}

void TrafficCarControl::EndSlalom() {
    for (auto* trigger : Object().FindAll<TrafficCarSlalomTrigger>()) trigger->Object().SetActive(false);
}

void TrafficCarControl::PassSlalom() {
    EndSlalom();
    EventManager::DispatchEvent(SlalomObtainedEvent());
}

// --------------------------------------------------------------------------------------------------------- its sides

void TrafficCollider::OnContactEnter(const Contact& contact) {
    constexpr int States[] = {1, 2, 4, 3};  // of the animator, by side
    auto* car = contact.other.FindInParents<CarControl>();
    auto* traffic = FindInParents<TrafficCarControl>();
    if (car && !traffic->isCrashed) traffic->Crash(States[static_cast<int>(carSideType)], car->Object());
}

// Only now: whoever hit it has been told of the contact, too.
void TrafficCollider::OnFrame() {
    if (FindInParents<TrafficCarControl>()->isCrashed) Object().SetActive(false);
}

void TrafficCarSlalomTrigger::Reset() {
    isEntered = false;
    besideFor = 0;
    Object().SetActive(isActive);
}
void TrafficCarSlalomTrigger::OnContactEnter(const Contact& contact) {
    if (contact.other.FindInParents<PlayerCarControl>()) isEntered = true;
}
// Not at once: who scrapes along the car touches it in the same step or the next ones, which ends its slalom.
void TrafficCarSlalomTrigger::OnFixedStep() {
    constexpr float Moment = 0.1f;
    if (isEntered && (besideFor += Time::Delta()) >= Moment) FindInParents<TrafficCarControl>()->PassSlalom();
}

}  // namespace Game
