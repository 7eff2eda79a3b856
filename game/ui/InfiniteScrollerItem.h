#pragma once

#include "engine/scene/Action.h"
#include "game/Game.h"

namespace Game {

// On a row of an InfiniteScrollerController. What fills the row does this in OnCreated (in OnStart the row would be
// empty for a frame):
//     item.OnChanged.Add(this, &LeaderRow::Show);
//     Show(item.index);
class InfiniteScrollerItem : public Component {
public:
    int index = 0;
    Action OnChanged;  // takes the index
    void CallOnChanged(int newIndex);
    TYPE_OF(InfiniteScrollerItem, Component)
};

}  // namespace Game
