#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

enum class ScrollMovement { Unrestricted, Elastic, Clamped };  // elastic: may be pulled over its ends and springs back
ENUM(ScrollMovement)

// Moves its content behind a window, by dragging, with the wheel or by code.
class ScrollView : public Component,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    bool horizontal = false, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    bool inertia = true;
    Ref<RectTransform> viewport;  // none: its own rectangle
    Ref<RectTransform> content;   // none: the viewport's first child
    // The handle of an upright scroll bar, which the mouse can pull; its track shows when there is more to see.
    Ref<RectTransform> bar;
    Action changed;  // on every change of the position, also when code moves the content

    RectTransform& Viewport() const;
    RectTransform* Content() const;
    Vector2 NormalizedPosition() const;  // 0, 0: the lower left end is seen; 1, 1: the upper right one
    void SetNormalizedPosition(Vector2 position);
    // The shortest way that shows it whole, and so much around it.
    void Reveal(const RectTransform& item, float margin = 0);
    void Centre(const RectTransform& item);  // between its neighbours, where no end of the list is near
    void StopMovement() { speed = Vector2(0), isFlicked = false; }

    void OnPotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    Vector2 DragWeight() const override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;
    void OnStart() override;
    void OnDisabled() override;  // nobody tells it any more that the drag ends
    void OnLateFrame() override;
    TYPE_OF(ScrollView, Component)

private:
    Rect ContentIn() const;  // from the viewport's lower left corner
    Vector2 Over() const;    // how far the content is pulled over its ends
    void Shift(Vector2 by);
    void ShowBar();
    bool IsOnBar(const PointerEvent& event) const;
    Vector2 Switches() const { return {horizontal ? 1 : 0, vertical ? 1 : 0}; }

    Vector2 speed{0}, pull{0};  // units a second; how far the pointer went since the drag began
    Vector2 startedAt{0}, last{0}, lastSize{0};
    bool dragged = false, isBarDragged = false;
    bool isFlicked = false;  // let go since the last frame
    int finger = 0;          // that drags it: the last one that began
};

}  // namespace Engine
