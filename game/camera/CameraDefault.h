#pragma once

#include "engine/draw/Camera.h"
#include "game/Game.h"

namespace Game {

// Circles around an object under a finger, comes closer with two, and turns by itself when nobody touches it.
class CameraDefault : public Component {
public:
    Ref<SceneObject> target;
    float distance = 10, minDistance = 1, maxDistance = 11;               // metres
    float xMinLimit = 0, xMaxLimit = 360, yMinLimit = 0, yMaxLimit = 60;  // degrees: around, and up
    float xMoveRate = 0.35f, yMoveRate = 0.35f;                           // degrees a pixel
    float zoomRate = 100, zoomDampening = 3, rotationDampening = 3;
    float motionDelay = 1.5f;  // seconds without a touch before it turns by itself
    float autoRotateRate = 6;  // degrees a second
    List<float> layerCullDistances;
    Vector3 startRotation{0}, startOffset{0};  // degrees; metres from the target

    bool InMotion() const { return holdTimer >= motionDelay; }
    void SetPosition(Vector3 rotation, Vector3 offset);
    void MoveCamera(Vector2 pixels);
    void ResetHoldTimer() { holdTimer = 0; }
    void ApplyCullDistance();

    static CameraDefault* Shown();  // none while it is off
    static void Switch();           // the main camera, around what it looks at

    void OnStart() override;
    void OnLateFrame() override;
    TYPE_OF(CameraDefault, Component)

private:
    void ReadTouches();
    float xDeg = 0, yDeg = 0;  // where it is on its way to
    float yaw = 0, pitch = 0;  // where it is; its object may be moved by others meanwhile
    float currentDistance = 10, desiredDistance = 10;
    Vector3 targetOffset{0};
    float holdTimer = 0, rotateDir = 1;
};

}  // namespace Game
