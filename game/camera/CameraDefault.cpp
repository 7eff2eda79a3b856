#include "game/camera/CameraDefault.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "game/car/Car.h"
#include "game/car/MapMenuCarPlaceController.h"
#include "game/car/RaceRun.h"
#include "game/ui/DetectTouchMovement.h"

namespace Game {

FIELDS(CameraDefault, target, distance, minDistance, maxDistance, xMinLimit, xMaxLimit, yMinLimit, yMaxLimit, xMoveRate,
       yMoveRate, zoomRate, zoomDampening, rotationDampening, motionDelay, autoRotateRate, layerCullDistances)

CameraDefault* CameraDefault::Shown() { return Scenes::FindFirst<CameraDefault>(); }

void CameraDefault::Switch() {
    if (auto* shown = Shown()) return Destroy(*shown);
    Camera* main = Camera::Main();
    if (!main) return;
    auto& orbit = main->Object().Add<CameraDefault>();
    orbit.startRotation = {12, 200, 0};
    orbit.startOffset = {0, 0.6f, 0};
    orbit.distance = 6;
    if (RaceRun::Current() && RaceRun::Current()->Player())
        orbit.target = RaceRun::Current()->Player()->sceneObject;
    else if (MapMenuCarPlaceController::IsInstantiated() && MapMenuCarPlaceController::Instance()->CurrentCar())
        orbit.target = MapMenuCarPlaceController::Instance()->CurrentCar()->sceneObject;
}

void CameraDefault::OnStart() {
    SetPosition(startRotation, startOffset);
    currentDistance = desiredDistance = distance;
    ApplyCullDistance();
}

void CameraDefault::SetPosition(Vector3 rotation, Vector3 offset) {
    Object().SetRotation(Euler(rotation));
    targetOffset = offset;
    xDeg = yaw = rotation.y;
    yDeg = pitch = rotation.x;
}

void CameraDefault::ApplyCullDistance() {
    if (!layerCullDistances.empty()) Object().Get<Camera>().layerDistances = layerCullDistances;
}

void CameraDefault::MoveCamera(Vector2 pixels) {
    xDeg = std::fmod(xDeg + pixels.x * xMoveRate, 360.f);
    if (xDeg < 0) xDeg += 360;
    xDeg = Clamp(xDeg, xMinLimit, xMaxLimit);
    yDeg = Clamp(std::fmod(yDeg - pixels.y * yMoveRate, 360.f), yMinLimit, yMaxLimit);
}

void CameraDefault::ReadTouches() {
    auto& touches = Touches::All();
    if (touches.empty()) return;
    holdTimer = 0;
    if (touches.Count() == 1 && touches[0].phase == TouchPhase::Moved) {
        MoveCamera(touches[0].delta);
        if (touches[0].delta.x != 0) rotateDir = touches[0].delta.x > 0 ? 1.f : -1.f;
    } else if (touches.Count() == 2) {
        DetectTouchMovement::Calculate();
        float pinch = DetectTouchMovement::pinchDistanceDelta;
        desiredDistance -= Time::Delta() * pinch * 0.005f * zoomRate * std::abs(desiredDistance);
    }
}

void CameraDefault::OnLateFrame() {
    if (!target) return;
    float seconds = Time::Delta();
    if (holdTimer < motionDelay) holdTimer += seconds;
    ReadTouches();
    float turn = seconds * rotationDampening;
    yaw = LerpAngle(yaw, xDeg, turn);
    pitch = LerpAngle(pitch, yDeg, turn);
    Quaternion rotation = Euler(pitch, yaw, 0);
    desiredDistance = Clamp(desiredDistance, minDistance, maxDistance);
    currentDistance = Lerp(currentDistance, desiredDistance, seconds * zoomDampening);
    Object().SetRotation(rotation);
    Object().SetPosition(target->Position() + targetOffset - rotation * Forward * currentDistance);
    if (InMotion()) xDeg += autoRotateRate * rotateDir * seconds;
}

}  // namespace Game
