#include "game/ui/ExampleInfiniteScrollerItem.h"

#include "engine/core/Log.h"

namespace Game {

FIELDS(ExampleInfiniteScrollerItem, text)
HANDLERS(ExampleInfiniteScrollerItem, OnClick)

void ExampleInfiniteScrollerItem::OnCreated() {
    if (!text) text = FindInChildren<Label>();
    auto& item = Object().Get<InfiniteScrollerItem>();
    item.OnChanged.Add(this, &ExampleInfiniteScrollerItem::Show);
    Show(item.index);
}

void ExampleInfiniteScrollerItem::Show(int newIndex) {
    index = newIndex;
    if (text) text->SetText(std::to_string(index));
}

void ExampleInfiniteScrollerItem::OnClick() { Log::Info("Click button #" + std::to_string(index)); }

}  // namespace Game
