#include "game/ui/HoldToDrag.h"

#include "engine/input/Input.h"
#include "engine/input/Touches.h"

namespace Game {

FIELDS(HoldToDrag, timeToHold)

void HoldToDrag::OnPotentialDrag(const PointerEvent& event) {
    pointer = event.position;
    Invoke(&HoldToDrag::StartDrag, timeToHold);
    PassOn<PotentialDragHandler>(Object(), event);
}

void HoldToDrag::StartDrag() { isDragging = Take(pointer); }

void HoldToDrag::EndHold() {
    CancelInvoke(&HoldToDrag::StartDrag);
    if (!isDragging) return;
    isDragging = false;
    Drop();
}

void HoldToDrag::OnBeginDrag(const PointerEvent& event) {
    if (isDragging) return;
    EndHold();
    PassOn<BeginDragHandler>(Object(), event);
}
void HoldToDrag::OnDrag(const PointerEvent& event) {
    if (isDragging)
        Carry(event);
    else
        PassOn<DragHandler>(Object(), event);
}
void HoldToDrag::OnEndDrag(const PointerEvent& event) {
    if (isDragging)
        EndHold();
    else
        PassOn<EndDragHandler>(Object(), event);
}

// What was held and never moved gets no end of a drag.
void HoldToDrag::OnFrame() {
    bool isHeld = Touches::Count() > 0 || Input::IsMouseHeld(PointerButton::Left);
    if (!isHeld && (isDragging || IsInvoking(&HoldToDrag::StartDrag))) EndHold();
}

}  // namespace Game
