#pragma once

#include "engine/ui/Label.h"
#include "game/ui/InfiniteScrollerItem.h"

namespace Game {

// The least that a row of an InfiniteScrollerController does: it shows its number.
class ExampleInfiniteScrollerItem : public Component {
public:
    Ref<Label> text;  // none: the first one below
    int index = 0;
    void OnClick();
    void OnCreated() override;
    TYPE_OF(ExampleInfiniteScrollerItem, Component)

private:
    void Show(int newIndex);
};

}  // namespace Game
