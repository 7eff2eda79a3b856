#include "engine/ui/Selectable.h"

#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

FIELDS(Selectable, (interactable, Set<&Selectable::SetInteractable>()), (locked, Set<&Selectable::SetLocked>()), target,
       normal, pressed, disabled, lockedSprite, muteColour, content, condition, shrinks)

bool Selectable::IsInteractable() const { return interactable && CanvasGroup::IsInteractable(Object()); }

void Selectable::SetInteractable(const bool& value) {
    interactable = value;
    Refresh();
}
void Selectable::SetLocked(const bool& value) {
    locked = value;
    Refresh();
}

Selectable::State Selectable::CurrentState() const {
    if (locked) return State::Locked;
    if (!IsInteractable() || rest > 0) return State::Disabled;
    return IsHeld() || flash > 0 ? State::Pressed : State::Normal;
}

void Selectable::Refresh(bool instant) {
    if (IsRunning()) Show(CurrentState(), instant);
}

void Selectable::OnEnabled() { Refresh(true); }

void Selectable::OnDisabled() {
    holders.clear();
    rest = 0;
    zoom = 1;
    RectTransform::Of(Object()).SetZoom(1);
}

void Selectable::OnPointerDown(const PointerEvent& event) {
    if (event.button != PointerButton::Left) return;
    holders.insert(event.pointer);
    Refresh();
}

void Selectable::OnPointerUp(const PointerEvent& event) {
    if (event.button == PointerButton::Left && holders.erase(event.pointer)) Refresh();
}

void Selectable::Show(State state, bool instant) {
    shown = state;
    auto* image = target ? target.Get() : Find<Image>();
    if (image && !normal) normal = image->sprite;
    const Ptr<Sprite>* sprites[] = {&normal, &pressed, &disabled, &lockedSprite};
    auto& sprite = *sprites[static_cast<int>(state)];
    if (image && normal) image->SetSprite(sprite ? sprite : normal);
    if (condition) condition->SetActive(state == State::Locked);
    if (content) content->SetActive(!condition || state != State::Locked);
    if (bool mute = state == State::Disabled; mute != muted) {
        muted = mute;
        for (Graphic* graphic : Object().FindAll<Graphic>(true))
            if (graphic != image) graphic->Mute(mute, muteColour);
    }
    if (!instant) return;
    zoom = state == State::Pressed && shrinks ? PressedSize : 1;
    RectTransform::Of(Object()).SetZoom(zoom);
}

void Selectable::Flash() {
    flash = PressTime;
    Refresh();
}

void Selectable::Rest(float seconds) {
    rest = seconds;
    Refresh();
}

// The size follows in real time, also while the game stands still.
void Selectable::OnFrame() {
    if (flash > 0 && (flash -= Time::RealDelta()) <= 0) Refresh();
    if (rest > 0 && (rest -= Time::RealDelta()) <= 0) Refresh();
    // A group above may have changed what can be pressed.
    if (unsigned now = Graphic::PictureChanges() + SceneObject::TreeChanges(); now != seen) {
        seen = now;
        if (CurrentState() != shown) Refresh();
    }
    float wanted = shown == State::Pressed && shrinks ? PressedSize : 1;
    if (zoom == wanted) return;
    float time = wanted < 1 ? PressTime : ReleaseTime;
    zoom = MoveTowards(zoom, wanted, (1 - PressedSize) * Time::RealDelta() / time);
    RectTransform::Of(Object()).SetZoom(zoom);
}

}  // namespace Engine
