#pragma once

#include "game/camera/CameraPathManager.h"
#include "game/frame/Singleton.h"

namespace Game {

// Beside the hub's camera: after a while without a touch of the stage a scripted flight takes the view over, until
// somebody touches the stage. A quick fade hides the change.
class MenuCamera : public Singleton<MenuCamera> {
public:
    float sequenceDelay = 12;                               // seconds
    bool isSequence = false;                                // the flight has the view
    bool IsFlying() const { return isSequence || isBusy; }  // or it comes or goes
    void SetTarget(SceneObject& car, Vector3 size);         // metres; ends the flight
    void AllowSequenceSwitch(bool value);                   // false: no flight, until another car is shown

    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(MenuCamera, Component)

private:
    Task<> Switch(bool toFlight);
    Task<> Fade(float to);
    void Land();
    void SetFlight(bool on);
    Ref<MainMenuCameraPathManager> flight;
    float holdSequenceTimer = 0;  // seconds without a touch
    bool isBusy = false;          // a fade is running
    bool allowSequence = true;
};

}  // namespace Game
