#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "game/Game.h"

// Small companions of scroll views and what they show.
namespace Game {

// Items become smaller with their distance from the view's pivot: to 0 at a screen's width, or sooner.
class ScrollRectItemsScaler : public Component {
public:
    float multiplyer = 1;
    void OnLateFrame() override;
    TYPE_OF(ScrollRectItemsScaler, Component)
};

// Lets the lists around a widget scroll too when a drag begins on it.
class ParentScrollRouter : public Component,
                           public PotentialDragHandler,
                           public BeginDragHandler,
                           public DragHandler,
                           public EndDragHandler {
public:
    void OnPotentialDrag(const PointerEvent& event) override { PassOn<PotentialDragHandler>(Object(), event); }
    void OnBeginDrag(const PointerEvent& event) override { PassOn<BeginDragHandler>(Object(), event); }
    void OnDrag(const PointerEvent& event) override { PassOn<DragHandler>(Object(), event); }
    void OnEndDrag(const PointerEvent& event) override { PassOn<EndDragHandler>(Object(), event); }
    TYPE_OF(ParentScrollRouter, Component)
};

// One of several tiles, of which one is selected; beside a Toggle, whose `whenOn` marks the selected one.
class SelectableItemContainer : public Component {
public:
    std::function<void(SelectableItemContainer&)> OnSelected;
    bool IsSelected() const;
    void Select();  // tells OnSelected unless it is selected already
    void OnCreated() override;
    void OnDestroyed() override { OnSelected = nullptr; }
    TYPE_OF(SelectableItemContainer, Component)

private:
    void OnChanged(bool on);
};

// How many rows a list that grows gets with this picture: one each sixtieth of a second. At one a picture, that of a
// slow device would still be growing, and scroll to the chosen row, when a finger comes down on another.
int RowsAtOnce();

// Scrolls the list there, or the first one below, no further than it takes, until the row of this item is seen.
void RevealRow(const Component& above, const Context& item);

}  // namespace Game
