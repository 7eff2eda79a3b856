#pragma once

#include <array>

#include "engine/draw/Camera.h"
#include "game/Game.h"
#include "game/camera/GarageCameraConfigAsset.h"

namespace Game {

// Goes round the car on display; one in each set-up of the menu's scene. It keeps the car as large as the free space
// of the screen allows (StageView tells it), follows the finger softly, and drifts a little while nobody touches it.
class OrbitCamera : public Component {
public:
    std::string settings = "Cameras/Garage";               // its views
    std::string view = "default_view";                     // the first one, each time that it is switched on
    Ref<SceneObject> subject;                              // may move
    float rotationDampening = 6, zoomDampening = 6;        // share of what is left to go, a second
    float interpolationTime = 0.6f;                        // seconds from one view to another
    float motionDelay = 0.5f;                              // seconds after a touch, before it turns by itself again
    float idleAnimationTime = 4;                           // seconds for a swing to and fro
    float idleAnimationXStep = 2, idleAnimationYStep = 2;  // degrees at most; 0: stands still
    float rotateDirDefault = -1;
    bool keepsPinch = false;         // what two fingers added stays in the next view
    Vector3 roomMin{0}, roomMax{0};  // it stays within these walls, and sees wider there; the same: no walls

    static OrbitCamera* Current();  // of the set-up that is shown; none elsewhere

    void Show(SceneObject& subject, Vector3 size);  // metres: another car
    void Level();                                   // to the pitch of its view
    // Over when it has arrived; another call takes the place of a running one. `target`: metres from the middle of the
    // car, in its own directions.
    Started<> RotateToTypeId(const std::string& settingsName, bool keepYAngle = false, bool instant = false,
                             Vector3 target = Vector3(0));
    const GarageCameraConfigItem& CurrentSettings() const { return currentSettings; }

    void Touch();  // in every frame with a finger on the stage
    bool IsTouched() const { return isTouched; }
    void Turn(Vector2 canvasUnits);
    void Pinch(float factor);                   // above 1: comes closer
    void SetRoom(Vector2 share);                // of the screen's width and height, for the car
    bool IsFramed() const { return isFramed; }  // it has got its room since it was switched on
    float Yaw() const { return now.yaw; }       // from the car's own direction
    void Widen();                               // until the car is within its room: for whoever has moved the camera

    void OnEnabled() override;
    void OnLateFrame() override;  // after the car
    void OnDisabled() override;
    TYPE_OF(OrbitCamera, Component)

private:
    struct Pose {
        float yaw = 0, pitch = 0, distance = 1;
        float slide = 0;  // lookAtOffset
        float fov = 30;
        Vector3 target{0};
    };
    static Pose Between(const Pose& from, const Pose& to, float t);
    Task<> Go(float seconds);
    const GarageCameraConfigItem& Find(const std::string& name) const;
    float DistanceFor(float yaw) const;
    void TurnByItself(float seconds);
    void Drift(float seconds);
    void Follow(float seconds);
    void Place();
    std::array<Vector3, 8> Corners(Quaternion look) const;
    float FittingDistance(Quaternion look, float fov) const;
    float FittingWidth(Quaternion look, Vector3 middle) const;
    float SeenMiddle(Quaternion look, float distance) const;
    float DistanceToWall(Vector3 from, Vector3 direction) const;

    GarageCameraConfigAsset asset;
    GarageCameraConfigItem currentSettings;
    Pose now, desired;
    Vector3 size{1.9f, 1.35f, 4.6f};
    Vector2 room{0.6f, 0.7f}, wantedRoom = room;
    float distanceDelta = 0, autoRotationSpeed = 0, rotateDir = -1, holdAutorotateTimer = 0;
    bool isFramed = false, isBusy = false, isInput = false, isTouched = false;
    struct {
        Vector2 centre{0}, from{0}, to{0}, written{0};  // pitch and yaw
        float time = 0;
        bool isRunning = false;
    } drift;
    Started<> turn;
};

}  // namespace Game
