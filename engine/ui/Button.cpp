#include "engine/ui/Button.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/ui/PointerRouter.h"

namespace Engine {

FIELDS(Button, click, lockedClick, careful, single, atOnce)
HANDLERS(Button, Press)
FIELDS(HeldButton, down, up)

void Button::Press() {
    if (!IsRunning()) return;
    if (locked)
        lockedClick(*this);
    else if (IsInteractable())
        click(*this);
}

void Button::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!atOnce || !IsInteractable() || event.button != PointerButton::Left) return;
    PointerRouter::TakePress(event.pointer);  // or it would be heard again when the finger is lifted
    PointerRouter::Submit(Object());
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left && !(single && event.isSecond)) Press();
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
    pressedIn = Time::FrameCount();
    down(*this);
}
void HeldButton::OnPointerUp(const PointerEvent& event) {
    Selectable::OnPointerUp(event);
    if (!IsHeld() && Time::FrameCount() > pressedIn) LetGo();
}
void HeldButton::OnFrame() {
    Selectable::OnFrame();
    PointerRouter::Hold(Object());
}
void HeldButton::OnLateFrame() {
    if (!IsHeld()) LetGo();  // everybody has seen the tap
}
void HeldButton::OnDisabled() {
    LetGo();
    Selectable::OnDisabled();
}
void HeldButton::LetGo() {
    if (std::exchange(isDown, false)) up(*this);
}

}  // namespace Engine
