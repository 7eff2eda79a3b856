#include "game/garage/CardInventoryItemDragHandler.h"

#include "game/frame/EventManager.h"
#include "game/garage/CarUpgradeCardsController.h"

namespace Game {

FIELDS(CardInventoryItemDragHandler, draggable)
FIELDS(SlotDropHandler)

bool CardInventoryItemDragHandler::Take(Vector2 pointer) {
    auto* screen = FindInParents<CarUpgradeCardsController>();
    const Ptr<CarCardData>& card = Object().Get<CardPartInventoryContainer>().Data();
    if (!screen || !card || itemBeingDragged) return false;
    itemBeingDragged = this;
    shown = Instantiate(draggable, &screen->Object());
    shown->Get<CardPartContainer>().UpdateWith(card);
    shown->SetPosition({pointer, 0});
    EventManager::DispatchEvent(CarCardDragEvent(card, true));
    return true;
}

void CardInventoryItemDragHandler::Carry(const PointerEvent& event) {
    if (shown) shown->SetPosition({event.position, 0});
}

void CardInventoryItemDragHandler::Drop() {
    if (shown) shown->Destroy();
    itemBeingDragged = nullptr;
    EventManager::DispatchEvent(CarCardDragEvent(Object().Get<CardPartInventoryContainer>().Data(), false));
}

void CardInventoryItemDragHandler::OnDropInSlot(int slotIndex) {
    auto* inventory = FindInParents<CarUpgradeInventory>();
    if (inventory) inventory->OnDropInSlot(Object().Get<CardPartInventoryContainer>(), slotIndex);
}

// Another finger may have wiped up to here.
void SlotDropHandler::OnDrop(const PointerEvent& event) {
    auto* item = CardInventoryItemDragHandler::ItemBeingDragged();
    if (item && item->IsDraggedBy(event.pointer)) item->OnDropInSlot(Object().Get<CardPartSlotContainer>().slotIndex);
}

}  // namespace Game
