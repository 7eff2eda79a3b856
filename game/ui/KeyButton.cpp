#include "game/ui/KeyButton.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/input/Keys.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"

namespace Game {

ENUM_VALUES(KeyButtonRole, Confirm, Back, Pause, Both, Go)
FIELDS(KeyButton, role, calm)

namespace {
int64_t answered = -1;  // the frame
bool wasEnter = false;  // what was answered then, and he hasn't clicked since: who clicks has looked
Ref<KeyButton> last;    // that was pressed
int silences = 0;

bool IsWayBack(KeyButtonRole role) { return role == KeyButtonRole::Back || role == KeyButtonRole::Pause; }
}  // namespace

void KeyButton::Answer() {
    answered = Time::FrameCount();
    wasEnter = true;
}

bool KeyButton::HasAnswered() { return silences > 0 || answered == Time::FrameCount(); }

KeyButton::Silence::Silence() { ++silences; }
KeyButton::Silence::~Silence() { --silences; }

bool KeyButton::WentDown(KeyButtonRole role) {
    if (HasAnswered()) return false;
    const bool isEscape = (IsWayBack(role) || role == KeyButtonRole::Both) && Keys::WentDown(Key::Escape);
    const bool isEnter = !IsWayBack(role) && (Keys::WentDown(Key::Return) || Keys::WentDown(Key::Space));
    const bool isPad = (role == KeyButtonRole::Pause && Keys::WentDown(Key::PadStart)) ||
                       (role == KeyButtonRole::Go && Keys::WentDown(Key::PadA));
    return isEscape || isEnter || isPad;
}

bool KeyButton::IsFree(const SceneObject& object) {
    return IsOver(object.Get<RectTransform>().ScreenRect().Centre(), object);
}

bool KeyButton::IsPressable() const {
    auto& button = Object().Get<Button>();
    return button.IsInteractable() && !button.locked && IsFree(Object());
}

void KeyButton::OnEnabled() { isUnseen = true; }

bool KeyButton::IsTooSoon() {
    auto& button = Object().Get<Button>();
    const float wait = button.careful ? 0.5f : calm;
    if (wait == 0) return false;
    // A picture is seen from when the next one begins, however long that takes.
    if (std::exchange(isUnseen, !IsPressable())) seenAt = Time::Real();
    const bool isTooSoon = (wasEnter || role == KeyButtonRole::Back) && Time::Real() < seenAt + wait;
    if (isTooSoon && WentDown(role) && IsPressable()) {
        if (button.careful) seenAt = Time::Real(), isUnseen = true;
        button.Rest(static_cast<float>(seenAt + wait - Time::Real()));  // or it would seem dead
    }
    return isTooSoon;
}

void KeyButton::OnFrame() {
    // A button that was clicked would take the enter key for good.
    if (PointerRouter::Selected() && !PointerRouter::WantsText()) PointerRouter::Select(nullptr), wasEnter = false;
    if (IsTooSoon() || !WentDown(role) || !IsPressable()) return;
    // Who presses enter twice means the same button both times.
    if (last.Get() != this && (Keys::IsSecond(Key::Return) || Keys::IsSecond(Key::Space))) return;
    KeyButton* answering = this;
    if (IsWayBack(role))
        for (KeyButton* other : Scenes::FindAll<KeyButton>())
            if (IsWayBack(other->role) && other->IsPressable()) answering = other;
    Answer();
    wasEnter = !Keys::WentDown(Key::Escape);
    last = answering;
    PointerRouter::Submit(answering->Object());
}

}  // namespace Game
