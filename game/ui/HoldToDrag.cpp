#include "game/ui/HoldToDrag.h"

#include <algorithm>

#include "engine/input/Touches.h"

namespace Game {

FIELDS(HoldToDrag, timeToHold)

void HoldToDrag::OnPotentialDrag(const PointerEvent& event) {
    PassOn<PotentialDragHandler>(Object(), event);
    const bool isTaken = !event.pressed;  // the list was flying, and the finger stops it
    if (isTaken || isDragging || IsInvoking(&HoldToDrag::StartDrag)) return;
    holder = event.pointer;
    pointer = event.position;
    Invoke(&HoldToDrag::StartDrag, timeToHold);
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
    if (IsDraggedBy(event.pointer))
        Carry(event);
    else
        PassOn<DragHandler>(Object(), event);
}

// A tap that slips on it is a tap, as on any row of the list.
Vector2 HoldToDrag::DragWeight() const {
    auto* list = isDragging ? nullptr : Object().Parent()->FindInParents<DragHandler>();
    return list ? list->DragWeight() : Vector2(1);
}

void HoldToDrag::OnEndDrag(const PointerEvent& event) {
    if (IsDraggedBy(event.pointer))
        EndHold();
    else
        PassOn<EndDragHandler>(Object(), event);
}

// What was held and never moved gets no end of a drag. Another finger may rest on the screen meanwhile.
void HoldToDrag::OnFrame() {
    if (!isDragging && !IsInvoking(&HoldToDrag::StartDrag)) return;
    auto holds = [this](const Touch& touch) { return touch.finger == holder && touch.phase < TouchPhase::Ended; };
    if (std::ranges::none_of(Touches::All(), holds)) EndHold();
}

}  // namespace Game
