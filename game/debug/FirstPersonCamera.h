#pragma once

#include "engine/draw/Camera.h"
#include "game/Game.h"

namespace Game {

enum class RotationAxes { MouseXAndY, MouseX, MouseY };
ENUM(RotationAxes)

// Flies the camera through the scene, also while the game is paused: the mouse turns it, W A S D move it, E and Q lift
// and lower it, the wheel zooms. Whatever else places this camera goes on doing so and is overruled.
class FirstPersonCamera : public Component {
public:
    float walkSpeed = 20, fovSpeed = 20;  // metres and degrees per second
    RotationAxes axes = RotationAxes::MouseXAndY;
    float sensitivityX = 15, sensitivityY = 15;  // degrees for 50 pixels
    float rotationZ = 0;                         // roll, degrees
    Ref<Camera> camera;                          // its own

    static FirstPersonCamera* Flying();  // none while it is off
    static void Switch();                // on the main camera

    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    TYPE_OF(FirstPersonCamera, Component)

private:
    void Turn();
    void Walk(float seconds);
    Vector3 place{0}, angles{0};
    Vector3 placeBefore{0}, anglesBefore{0};
    float view = 60, viewBefore = 60;
};

}  // namespace Game
