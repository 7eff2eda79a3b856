#pragma once

#include "engine/ui/PointerEvents.h"
#include "engine/ui/Slider.h"
#include "game/Game.h"

namespace Game {

// A joystick that appears where the player puts a finger, and steers by how far it is moved aside.
class Joystick : public Component, public PointerDownHandler, public DragHandler, public PointerUpHandler {
public:
    Ref<SceneObject> visuals;  // shown while it is held
    Ref<Slider> handle;
    void ForceHide(int gestureId);  // when that finger holds it
    void SteerOn();                 // after a drift: the thumb that holds it may rest

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnEnabled() override { Hide(); }
    void OnFrame() override;
    void OnDisabled() override;  // at the line: nobody tells it when that finger goes
    TYPE_OF(Joystick, Component)

private:
    static constexpr int Nobody = -1;
    void Steer(float value);
    void Hide();
    int pointerId = Nobody;
    float startX = 0;
};

}  // namespace Game
