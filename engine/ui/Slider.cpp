#include "engine/ui/Slider.h"

#include <cmath>

#include "engine/scene/Binding.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

FIELDS(Slider, least, most, step, (value, Set<&Slider::SetValue>()), upright, handle, filled, changed)

float Slider::Held(float to) const {
    if (std::isnan(to)) to = least;
    if (step > 0) to = least + std::round((to - least) / step) * step;
    return Clamp(to, least, most);
}

void Slider::SetValueQuietly(float to) {
    value = Held(to);
    ShowValue();
}

void Slider::SetValue(const float& to) {
    if (Held(to) == value) return;
    SetValueQuietly(to);
    Bindings::Publish(*this, "value", Borrow(value));
    changed(*this, Borrow(value));
}

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    ShowValue();
}

void Slider::ShowValue() {
    float share = InverseLerp(least, most, value);
    if (filled) filled->SetFill(share);
    if (!handle) return;
    auto& rect = RectTransform::Of(*handle);
    Vector2 at = upright ? Vector2(0.5f, share) : Vector2(share, 0.5f);
    rect.SetAnchorMin(at);
    rect.SetAnchorMax(at);
}

void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable() || event.button != PointerButton::Left) return;
    Rect rect = RectTransform::Of(Object()).GetRect();
    Vector2 point(Object().ToLocal(Vector3(event.position, Object().Position().z)));
    float share = upright ? (point.y - rect.y) / rect.height : (point.x - rect.x) / rect.width;
    SetValue(Lerp(least, most, share));
}

void Slider::OnPotentialDrag(const PointerEvent& event) { Follow(event); }
void Slider::OnDrag(const PointerEvent& event) { Follow(event); }

}  // namespace Engine
