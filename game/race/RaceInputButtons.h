#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class PlayerCarControl;

// The buttons to drive with: one set for each way of steering, and the joystick.
class RaceInputButtons : public Component {
public:
    List<Ref<SceneObject>> inputUi;  // by CarInputMode
    Ref<SceneObject> joystick;
    Ref<SceneObject> nitro;  // for all of them; drift trains have none

    void LeftHandlerDown();
    void LeftHandlerUp();
    void RightHandlerDown();
    void RightHandlerUp();
    void DriftOneHandlerDown() { isDriftOne = true; }
    void DriftOneHandlerUp() { isDriftOne = false; }
    void DriftLeftHandlerDown() { isDriftLeft = true; }
    void DriftLeftHandlerUp() { isDriftLeft = false; }
    void DriftRightHandlerDown() { isDriftRight = true; }
    void DriftRightHandlerUp() { isDriftRight = false; }
    void NitroHandler();

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(RaceInputButtons, Component)

private:
    void Steer();
    void UpdateActiveUi();
    void OnDriftFinished();
    Ref<PlayerCarControl> player;
    bool isLeft = false, isRight = false;  // held
    bool isDriftLeft = false, isDriftRight = false, isDriftOne = false;
};

}  // namespace Game
