#pragma once

#include "engine/ui/PointerEvents.h"
#include "game/Game.h"

namespace Game {

// An entry of a list that scrolls: held for a moment it is taken and follows the finger until that lets go. Any other
// drag scrolls the list.
class HoldToDrag : public Component,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler {
public:
    float timeToHold = 0.2f;  // seconds
    bool IsDragging() const { return isDragging; }
    bool IsDraggedBy(int finger) const { return isDragging && finger == holder; }

    void OnPotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    Vector2 DragWeight() const override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override { EndHold(); }
    TYPE_OF(HoldToDrag, Component)

protected:
    virtual bool Take(Vector2 pointer) = 0;  // false: it can't be taken now
    virtual void Carry(const PointerEvent& event) = 0;
    virtual void Drop() = 0;

private:
    void StartDrag();
    void EndHold();
    int holder = 0;  // the finger
    Vector2 pointer{0};
    bool isDragging = false;
};

}  // namespace Game
