#include "game/garage/CardInventoryItemDragHandler.h"

#include "engine/input/Input.h"
#include "engine/input/Touches.h"
#include "game/frame/EventManager.h"
#include "game/garage/CarUpgradeCardsController.h"

namespace Game {

FIELDS(CardInventoryItemDragHandler, draggable, timeToHold)
FIELDS(SlotDropHandler)

using Handler = CardInventoryItemDragHandler;

void Handler::OnPotentialDrag(const PointerEvent& event) {
    pointer = event.position;
    Invoke(&Handler::StartDrag, timeToHold);
    PassOn<PotentialDragHandler>(Object(), event);
}

void Handler::StartDrag() {
    auto* screen = FindInParents<CarUpgradeCardsController>();
    const Ptr<CarCardData>& card = Object().Get<CardPartInventoryContainer>().Data();
    if (!screen || !card) return;
    itemBeingDragged = this;
    shown = Instantiate(draggable, &screen->Object());
    shown->Get<CardPartContainer>().UpdateWith(card);
    shown->SetPosition({pointer, 0});
    EventManager::DispatchEvent(CarCardDragEvent(card, true));
}

void Handler::EndHold() {
    CancelInvoke(&Handler::StartDrag);
    if (!IsDragging()) return;
    shown->Destroy();
    shown = nullptr;
    itemBeingDragged = nullptr;
    EventManager::DispatchEvent(CarCardDragEvent(Object().Get<CardPartInventoryContainer>().Data(), false));
}

void Handler::OnBeginDrag(const PointerEvent& event) {
    if (IsDragging()) return;
    EndHold();
    PassOn<BeginDragHandler>(Object(), event);
}
void Handler::OnDrag(const PointerEvent& event) {
    if (IsDragging())
        shown->SetPosition({event.position, 0});
    else
        PassOn<DragHandler>(Object(), event);
}
void Handler::OnEndDrag(const PointerEvent& event) {
    if (IsDragging())
        EndHold();
    else
        PassOn<EndDragHandler>(Object(), event);
}

// A card that was held and never moved gets no end of a drag.
void Handler::OnFrame() {
    bool isHeld = Touches::Count() > 0 || Input::IsMouseHeld(PointerButton::Left);
    if (!isHeld && (IsDragging() || IsInvoking(&Handler::StartDrag))) EndHold();
}

void Handler::OnDropInSlot(int slotIndex) {
    auto* screen = FindInParents<CarUpgradeCardsController>();
    if (screen) screen->OnDropInSlot(Object().Get<CardPartInventoryContainer>(), slotIndex);
}

void SlotDropHandler::OnDrop(const PointerEvent&) {
    if (auto* item = Handler::ItemBeingDragged()) item->OnDropInSlot(Object().Get<CardPartSlotContainer>().slotIndex);
}

}  // namespace Game
