#include "engine/ui/Toggle.h"

#include "engine/scene/Binding.h"

namespace Engine {

FIELDS(ToggleGroup, allowNone)
FIELDS(Toggle, (on, Set<&Toggle::SetOn>()), group, whenOn, whenOff, changed, pressed)
HANDLERS(Toggle, Press, SetOn)

Toggle* ToggleGroup::Chosen() const {
    for (auto& toggle : toggles)
        if (toggle && toggle->on) return toggle.Get();
    return nullptr;
}

void Toggle::OnCreated() {
    SetGroup(group ? group.Get() : FindInParents<ToggleGroup>());
    ShowState();
}

void Toggle::OnDestroyed() { SetGroup(nullptr); }

void Toggle::SetGroup(ToggleGroup* to) {
    if (group) std::erase(group->toggles, Ref<Toggle>(this));
    group = to;
    if (!to) return;
    Toggle* chosen = to->Chosen();
    to->toggles.push_back(this);
    if (on && chosen) SetOn(false);
}

void Toggle::ShowState() {
    if (whenOn) whenOn->SetActive(on);
    if (whenOff) whenOff->SetActive(!on);
}

void Toggle::SetOnQuietly(bool value) {
    on = value;
    ShowState();
}

void Toggle::SetOn(const bool& value) {
    if (on == value) return;
    SetOnQuietly(value);
    if (on && group) {
        auto others = group->toggles;
        for (auto& other : others)
            if (other && other.Get() != this) other->SetOn(false);
    }
    Bindings::Publish(*this, "on", Borrow(on));
    changed(*this, Borrow(on));
}

void Toggle::Press() {
    if (!IsRunning() || !IsInteractable()) return;
    if (on && group && !group->allowNone) return;
    SetOn(!on);
    pressed(*this, Borrow(on));
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left && !event.isSecond) Press();  // a double click would turn it back
}
void Toggle::OnSubmit() { Press(); }

}  // namespace Engine
