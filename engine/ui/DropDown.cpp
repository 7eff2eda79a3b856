#include "engine/ui/DropDown.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

FIELDS(DropDown, caption, picture, list, changed)
FIELDS(DropDownList, panel, rows, row, highest)
HANDLERS(DropDownList, Close)

void DropDown::Add(Ptr<DropDownOption> option) {
    options.push_back(std::move(option));
    if (index < 0) index = 0;
    Refresh();
}

void DropDown::Clear() {
    options.clear();
    index = -1;
    Close();
    Refresh();
}

void DropDown::Refresh() {
    DropDownOption* chosen = Chosen();
    if (caption) caption->SetText(chosen ? chosen->text : "");
    if (picture) picture->SetSprite(chosen ? chosen->image : Ptr<Sprite>());
}

void DropDown::SelectQuietly(int to) {
    index = options.empty() ? -1 : Clamp(to, 0, options.Count() - 1);
    Refresh();
}

void DropDown::Select(int to) {
    int before = index;
    SelectQuietly(to);
    if (index != before) changed(*this, Borrow(index));
}

void DropDown::Press() {
    if (!IsRunning() || !IsInteractable()) return;
    if (open) return Close();
    Canvas* canvas = Canvas::Of(Object());
    if (!canvas || !list || options.empty()) return;
    SceneObject& made = Instantiate(list, &canvas->Object());
    open = made;
    if (auto* opened = made.FindInChildren<DropDownList>()) opened->Open(*this);
}

void DropDown::Close() {
    if (open) open->Destroy();
    open = nullptr;
}

void DropDown::OnDisabled() {
    Close();
    Button::OnDisabled();
}

void DropDownList::Open(DropDown& from) {
    owner = from;
    Ref<RectTransform> chosen = AddRows();
    Place();
    if (auto* view = rows->FindInParents<ScrollView>(); view && chosen) view->Reveal(*chosen);
}

Ref<RectTransform> DropDownList::AddRows() {
    Ref<RectTransform> chosen;
    for (int i = 0; i < owner->Options().Count(); ++i) {
        auto& option = owner->Options()[i];
        SceneObject& made = Instantiate(row, &rows->Object());
        if (auto* label = made.FindInChildren<Label>()) label->SetText(option->text);
        if (auto* button = made.FindInChildren<Button>()) {
            button->click.Add(*this, [this, i](ValueRef) {
                if (!owner) return;
                Ref<DropDown> chosenFrom = owner;
                chosenFrom->Close();
                chosenFrom->Select(i);
            });
        }
        if (SceneObject* mark = made.FindChild("Chosen")) mark->SetActive(i == owner->Index());
        if (i == owner->Index()) chosen = RectTransform::Of(made);
    }
    return chosen;
}

// In the units of the canvas, from its lower left corner.
void DropDownList::Place() {
    Canvas& canvas = *Canvas::Of(Object());
    const float scale = canvas.PixelsPerUnit(), gap = 4, edge = 12;
    Rect box = RectTransform::Of(owner->Object()).ScreenRect();
    Vector2 size{box.width / scale, std::min(rows->Height(), highest)};
    float bottom = box.y / scale - gap, top = box.Top() / scale + gap;
    float below = bottom - edge, above = canvas.Size().y - top - edge;
    bool down = below >= size.y || below >= above;
    size.y = std::min(size.y, down ? below : above);
    panel->SetAnchorMin({0, 0});
    panel->SetAnchorMax({0, 0});
    panel->SetPivot({0, 0});
    panel->SetSizeDelta(size);
    panel->SetAnchoredPosition({box.x / scale, down ? bottom - size.y : top});
}

void DropDownList::Close() {
    if (owner) owner->Close();
}

}  // namespace Engine
