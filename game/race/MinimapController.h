#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/LineRenderer.h"
#include "game/Game.h"

namespace Game {

class Trajectory;

// A strip of the road around the player, small and far away from it, seen from above by a camera of its own.
class MinimapController : public Component {
public:
    int pointsStep = 150;                               // of the centre line's points, every so many
    float timeDiffForward = 0.2f, timeDiffBack = 0.2f;  // of the road, ahead and behind
    Ref<LineRenderer> lineRenderer;
    Ref<Camera> camera;
    Ref<SceneObject> playerMarker;
    float clipPlainCoeff = 0.5f;  // height of the camera, as a share of how far it sees
    float lookForwardOffset = 0, moveBackwardOffset = 0;
    float sizeScale = 150;  // metres of the road in one of the map
    Rect screenPlace;       // canvas units, x and y from the upper right corner: under the buttons on every screen

    void UpdateSegmented(const Trajectory& trajectory, float playerTime, float minTime, float maxTime);
    void SetCameraImidiate();  // where it is to be by now
    void OnEnabled() override { FitScreen(); }
    void OnFrame() override;
    TYPE_OF(MinimapController, Component)

private:
    void FitScreen();
    Vector3 cameraPositionDesired{0};
    Quaternion cameraRotationDesired = NoRotation;
    bool isFirstTime = true;
};

}  // namespace Game
