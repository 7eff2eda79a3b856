#pragma once

#include <set>

#include "engine/scene/Action.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

// A screen's view of the stage. What the camera looks at stands in the middle of the space that the screen leaves free,
// whoever moves the camera. One finger turns an OrbitCamera, two bring it closer, and a short touch is a tap.
class StageView : public Component,
                  public PointerDownHandler,
                  public DragHandler,
                  public PointerUpHandler,
                  public PointerClickHandler {
public:
    Ref<RectTransform> free;
    Action tapped;                                   // where: TapPosition
    bool isPinching = true;                          // false: two fingers are somebody else's
    Vector2 TapPosition() const { return pressed; }  // pixels

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;  // a finger that the system took away brings none
    void OnFrame() override;
    void OnLateFrame() override;                     // after the layout of new objects
    void OnDisabled() override { fingers.clear(); }  // nobody tells it when they go
    TYPE_OF(StageView, Component)

private:
    Vector2 pressed{0};
    std::set<int> fingers;
    float moved = 0;    // canvas units, since the finger came down
    float heldFor = 0;  // seconds
    bool isTap = false;
};

}  // namespace Game
