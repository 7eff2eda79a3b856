#pragma once

#include "engine/scene/Template.h"
#include "game/ui/HoldToDrag.h"

namespace Game {

// A card of the list: held for a moment it comes along with the finger, into its slot.
class CardInventoryItemDragHandler : public HoldToDrag {
public:
    Ptr<Template> draggable;  // the card that is seen meanwhile

    static CardInventoryItemDragHandler* ItemBeingDragged() { return itemBeingDragged.Get(); }  // or none
    void OnDropInSlot(int slotIndex);
    TYPE_OF(CardInventoryItemDragHandler, HoldToDrag)

protected:
    bool Take(Vector2 pointer) override;
    void Carry(const PointerEvent& event) override;
    void Drop() override;

private:
    inline static Ref<CardInventoryItemDragHandler> itemBeingDragged;
    Ref<SceneObject> shown;
};

class SlotDropHandler : public Component, public DropHandler {
public:
    void OnDrop(const PointerEvent& event) override;
    TYPE_OF(SlotDropHandler, Component)
};

}  // namespace Game
