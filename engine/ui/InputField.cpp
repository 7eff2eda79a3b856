#include "engine/ui/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/scene/Binding.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

FIELDS(InputField, longest, digits, (text, Set<&InputField::SetText>()), label, hint, caret, mark, frame, changed,
       ended)

void InputField::ShowText() {
    if (label) {
        label->SetPlain(true);
        label->SetText(text);
    }
    if (hint) hint->Object().SetActive(text.empty());
}

void InputField::SetTextQuietly(const std::string& value) {
    text = value;
    isMarked = false;
    cursor = std::min(cursor, FromUtf8(text).size());
    ShowText();
}

void InputField::SetText(const std::string& value) {
    if (text == value) return;
    SetTextQuietly(value);
    if (!IsRunning()) return;
    Bindings::Publish(*this, "text", Borrow(text));
    changed(*this, Borrow(text));
}

void InputField::Edit(std::u32string to, size_t newCursor) {
    const size_t behind = to.size() - newCursor;
    cursor = newCursor;
    SetText(ToUtf8(to));
    // A handler may have taken away what was written: the cursor stays before the same letters.
    const size_t now = FromUtf8(text).size();
    cursor = now - std::min(now, behind);
}

void InputField::OnText(std::string_view utf8) {
    std::u32string now = FromUtf8(text);
    for (char32_t letter : FromUtf8(utf8)) {
        bool allowed = digits ? letter >= U'0' && letter <= U'9' : letter >= U' ' && letter != 0x7F;
        if (!allowed) continue;
        if (std::exchange(isMarked, false)) now.clear(), cursor = 0;
        if (static_cast<int>(now.size()) >= longest) continue;
        now.insert(cursor++, 1, letter);
    }
    Edit(now, cursor);
}

void InputField::OnEditKey(EditKey key) {
    std::u32string now = FromUtf8(text);
    if (std::exchange(isMarked, false)) {
        if (key == EditKey::Backspace || key == EditKey::Delete) return Edit({}, 0);
        if (key == EditKey::Left) key = EditKey::Home;
        if (key == EditKey::Right) key = EditKey::End;
    }
    switch (key) {
        case EditKey::Left: cursor -= cursor > 0; break;
        case EditKey::Right: cursor += cursor < now.size(); break;
        case EditKey::Home: cursor = 0; break;
        case EditKey::End: cursor = now.size(); break;
        case EditKey::Backspace:
            if (cursor > 0) Edit(now.erase(cursor - 1, 1), cursor - 1);
            break;
        case EditKey::Delete:
            if (cursor < now.size()) Edit(now.erase(cursor, 1), cursor);
            break;
        case EditKey::Escape: SetText(before); [[fallthrough]];
        case EditKey::Enter: PointerRouter::Select(nullptr); break;
        case EditKey::MarkAll: isMarked = !now.empty(); break;
    }
}

void InputField::OnFocus(bool to) {
    if (focused == to) return;
    focused = to;
    isMarked = false;
    if (frame) frame->SetActive(focused);
    if (focused) {
        before = text;
        cursor = FromUtf8(text).size();
    } else
        ended(*this, Borrow(text));
}

void InputField::OnPointerClick(const PointerEvent& event) {
    if (!label || !IsInteractable()) return;
    if (event.isSecond) return OnEditKey(EditKey::MarkAll);
    isMarked = false;
    Vector3 point = label->Object().ToLocal(Vector3(event.position, label->Object().Position().z));
    cursor = std::min(label->LetterAt(Vector2(point)), FromUtf8(text).size());
}

void InputField::OnEnabled() {
    Selectable::OnEnabled();
    ShowText();
}

void InputField::OnDisabled() {
    focused = isMarked = false;
    if (frame) frame->SetActive(false);
    if (PointerRouter::Selected() == &Object()) PointerRouter::Select(nullptr);
    Selectable::OnDisabled();
}

void InputField::OnLateFrame() {
    if (mark) mark->SetActive(isMarked);
    if (mark && label && isMarked) {
        auto& rect = RectTransform::Of(*mark);
        const float width = label->PlaceOf(FromUtf8(text).size()).x - label->PlaceOf(0).x;
        rect.SetSizeDelta({width, rect.SizeDelta().y});
    }
    if (!caret) return;
    constexpr double Blink = 1;  // seconds
    caret->SetActive(focused && !isMarked && std::fmod(Time::Real(), Blink) < Blink / 2);
    if (!focused || !label) return;
    Vector3 place = label->Object().ToWorld(Vector3(label->PlaceOf(cursor), 0));
    Vector3 now = caret->Position();
    caret->SetPosition({place.x, now.y, now.z});
}

}  // namespace Engine
