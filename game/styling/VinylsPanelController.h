#pragma once

#include "game/rules/VinylRules.h"
#include "game/styling/StylingScreen.h"
#include "game/styling/VinylSlotItemContext.h"

namespace Game {

class VinylTool;

// A panel beside the car, one step after another; Return goes back by one.
class StylePanelController : public Component {
public:
    virtual void Return() = 0;
    TYPE_OF(StylePanelController, Component)
};

class VinylsPanelContext : public Context {
public:
    Property<int> Side;                      // of VinylsPanelController::Sides
    Collection<VinylSlotItemContext> Slots;  // the stickers of this side, and a free place
    Collection<VinylSlotItemContext> Categories, Items;
    Collection<ColorItemContext> Paints;
    Property<int> PanelState;  // 0 the places, 1 one is chosen, 2 its picture, 3 its colour
    Property<bool> IsList, IsSlot, IsActiveForm, IsActiveColor;
    Property<bool> CanCopy;  // to the other side
    TYPE_OF(VinylsPanelContext, Context)
};

// Stickers by the side of the car that they lie on.
class VinylsPanelController : public StylePanelController {
public:
    void Initialize(const Ptr<CarData>& car, VinylTool& tool, std::function<void()> closed);
    void OnClickSide(int side);  // left, right, top, windows
    void SelectVinyl();
    void SelectColor();
    void FlipVinyl();
    void CopyVinyl();
    void DeleteVinyl();
    void Return() override;
    TYPE_OF(VinylsPanelController, StylePanelController)

private:
    void SetState(int state);
    void ListSlots();
    void OnSelectSlotClick(VinylSlotItemContext& slot);
    void FilterItems(VinylSlotItemContext& category);
    void OnSelectVinylClick(VinylSlotItemContext& item);
    const VinylRules::Side& Shown() const;

    Ptr<CarData> car;
    Ref<VinylTool> tool;
    std::function<void()> closed;
    Ptr<VinylsPanelContext> context;
    Ptr<VinylSlotItemContext> current;  // the chosen place
};

}  // namespace Game
