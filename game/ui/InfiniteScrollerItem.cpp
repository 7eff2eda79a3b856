#include "game/ui/InfiniteScrollerItem.h"

namespace Game {

FIELDS(InfiniteScrollerItem, index, OnChanged)

void InfiniteScrollerItem::CallOnChanged(int newIndex) {
    index = newIndex;
    OnChanged(*this, Borrow(index));
}

}  // namespace Game
