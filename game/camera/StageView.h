#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

// A screen's view of the stage. What the camera looks at stands in the middle of the space that the screen leaves free,
// whoever moves the camera. One finger turns an OrbitCamera, two bring it closer, and a short touch is a tap.
class StageView : public Component, public PointerDownHandler, public DragHandler, public PointerUpHandler {
public:
    Ref<RectTransform> free;
    Action tapped;                                   // where: TapPosition
    bool isPinching = true;                          // false: two fingers are somebody else's
    Vector2 TapPosition() const { return pressed; }  // pixels

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnFrame() override;
    void OnLateFrame() override;                    // after the layout of new objects
    void OnDisabled() override { isHeld = false; }  // nobody tells it when that finger goes
    TYPE_OF(StageView, Component)

private:
    Vector2 pressed{0};
    float moved = 0;    // canvas units, since the finger came down
    float heldFor = 0;  // seconds
    bool isHeld = false;
};

}  // namespace Game
