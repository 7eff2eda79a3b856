#include "engine/ui/Button.h"

namespace Engine {

FIELDS(Button, click, lockedClick)
HANDLERS(Button, Press)

void Button::Press() {
    if (!IsRunning()) return;
    if (locked)
        lockedClick(*this);
    else if (IsInteractable())
        click(*this);
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left) Press();
}

void Button::OnSubmit() {
    Press();
    if (IsRunning()) Flash();
}

}  // namespace Engine
