#include "game/car/ObstacleControl.h"

#include "engine/physics/Collider.h"
#include "game/car/Thrown.h"
#include "game/car/TrajectoryController.h"

namespace Game {

FIELDS(ObstacleControl)

void ObstacleControl::Init(const ObstaclePoint& point) {
    data = point;
    parent = Object().Parent();
    Reset();
}

void ObstacleControl::Reset() {
    constexpr float Ahead = 0.0001f;
    const Trajectory& centre = *TrajectoryController::Instance()->CentralTrajectory();
    Vector3 place = centre.GetPointAtTime(data.time);
    Quaternion road = LookRotation(centre.GetPointAtTime(data.time + Ahead) - place);
    Thrown::TakeBack(Object(), parent.Get());
    Object().SetActive(true);
    Object().SetPosition(place + road * data.offsetPos);
    Object().SetRotation(road * Euler(data.angles));
    for (auto* collider : Object().FindAll<Collider>(true)) collider->SetEnabled(true);
}

void ObstacleControl::Crash(int state, SceneObject& by) {
    constexpr float BackRight = 55, BackLeft = 125;  // over the car's shoulder, not into the camera
    const bool isRight = Dot(Object().Position() - by.Position(), by.Rotation() * Right) > 0;
    Thrown::Throw(Object(), by, state, Thrown::WayOffRoad(by).value_or(isRight ? BackRight : BackLeft));
    if (auto* collider = FindInChildren<Collider>()) collider->SetEnabled(false);
}

void ObstacleControl::Deactivate() {
    Thrown::TakeBack(Object(), parent.Get());
    Object().SetActive(false);
}

}  // namespace Game
