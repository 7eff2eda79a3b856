#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/PointerEvents.h"
#include "game/Game.h"

namespace Game {

// A card of the list: held for a moment it comes along with the finger, into its slot. Any other drag scrolls the list.
class CardInventoryItemDragHandler : public Component,
                                     public PotentialDragHandler,
                                     public BeginDragHandler,
                                     public DragHandler,
                                     public EndDragHandler {
public:
    Ptr<Template> draggable;  // the card that is seen meanwhile
    float timeToHold = 0.2f;  // seconds

    static CardInventoryItemDragHandler* ItemBeingDragged() { return itemBeingDragged.Get(); }  // or none
    void OnDropInSlot(int slotIndex);

    void OnPotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisabled() override { EndHold(); }
    TYPE_OF(CardInventoryItemDragHandler, Component)

private:
    void StartDrag();
    void EndHold();
    bool IsDragging() const { return static_cast<bool>(shown); }
    inline static Ref<CardInventoryItemDragHandler> itemBeingDragged;
    Ref<SceneObject> shown;
    Vector2 pointer{0};
};

class SlotDropHandler : public Component, public DropHandler {
public:
    void OnDrop(const PointerEvent& event) override;
    TYPE_OF(SlotDropHandler, Component)
};

}  // namespace Game
