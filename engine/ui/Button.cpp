#include "engine/ui/Button.h"

#include <utility>

namespace Engine {

FIELDS(Button, click, lockedClick)
HANDLERS(Button, Press)
FIELDS(HeldButton, down, up)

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

// ---------------------------------------------------------------------------------------------------------- HeldButton

void HeldButton::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (isDown || !IsHeld() || !IsInteractable()) return;
    isDown = true;
    down(*this);
}
void HeldButton::OnPointerUp(const PointerEvent& event) {
    Selectable::OnPointerUp(event);
    if (!IsHeld()) LetGo();
}
void HeldButton::OnDisabled() {
    LetGo();
    Selectable::OnDisabled();
}
void HeldButton::LetGo() {
    if (std::exchange(isDown, false)) up(*this);
}

}  // namespace Engine
