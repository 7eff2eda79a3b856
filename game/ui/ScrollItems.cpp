#include "game/ui/ScrollItems.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"

namespace Game {

FIELDS(ScrollRectItemsScaler, multiplyer)
FIELDS(ParentScrollRouter)
FIELDS(SelectableItemContainer)

void ScrollRectItemsScaler::OnLateFrame() {
    auto* view = Find<ScrollView>();
    if (!view || !view->Content()) return;
    for (SceneObject* item : view->Content()->Object().Children()) {
        float distance = Distance(item->Position(), Object().Position());
        Vector3 scale(std::max(1 - multiplyer * distance / Canvas::ScreenSize().x, 0.f));
        if (item->LocalScale() != scale) item->SetLocalScale(scale);
    }
}

void SelectableItemContainer::OnCreated() {
    Object().Get<Toggle>().changed.Add(this, &SelectableItemContainer::OnChanged);
}

bool SelectableItemContainer::IsSelected() const { return Object().Get<Toggle>().on; }
void SelectableItemContainer::Select() { Object().Get<Toggle>().SetOn(true); }

void SelectableItemContainer::OnChanged(bool on) {
    if (on && OnSelected) OnSelected(*this);
}

int RowsAtOnce() { return std::max(1, RoundToInt(60 * Time::RealDelta())); }

void RevealRow(const Component& above, const Context& item) {
    constexpr float Marks = 8;  // they stand over the row's edge
    auto* list = above.FindInChildren<ScrollView>();
    for (auto* rows : list->Object().FindAll<Rows>())
        if (SceneObject* row = rows->ObjectOf(item)) list->Reveal(RectTransform::Of(*row), Marks);
}

}  // namespace Game
