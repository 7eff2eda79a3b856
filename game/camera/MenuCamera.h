#pragma once

#include "game/camera/CameraPathManager.h"
#include "game/frame/Singleton.h"

namespace Game {

// Beside the hub's camera: after a while without a touch a scripted flight takes the view over, until it is through or
// somebody touches the screen; the next one goes on where this one was left, if that is worth it. One view melts into
// the other.
class MenuCamera : public Singleton<MenuCamera> {
public:
    float sequenceDelay = 12;  // seconds
    bool isSequence = false;   // the flight has the view
    // The touch that ended a flight opens nothing: true until the finger is up again.
    bool IsWaking() const { return isWaking; }

    void OnFrame() override;
    void OnDisabled() override;
    TYPE_OF(MenuCamera, Component)

private:
    Task<> Switch(bool toFlight);
    void SetFlight(bool on);
    Ref<MainMenuCameraPathManager> flight;
    float holdSequenceTimer = 0;  // seconds without a touch
    bool isBusy = false, isWaking = false;
};

}  // namespace Game
