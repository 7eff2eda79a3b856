#include "engine/input/Input.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "engine/draw/Window.h"
#include "engine/input/Device.h"
#include "engine/input/SystemEvents.h"
#include "engine/input/Touches.h"
#include "engine/input/WheelPinch.h"
#include "engine/scene/Loop.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PointerRouter.h"

namespace Engine {

namespace {

std::vector<InputEvent> waiting;
Vector2 mouse{0}, mouseDelta{0}, wheel{0}, stick{0};
Vector3 tilt{0};
std::array<bool, 3> mouseButtons{};
bool hidden = false;
std::optional<bool> isTouched;  // fingers were used last, or keys
bool isGamepad = false;         // neither was since

constexpr int64_t MouseFinger = -1;  // the left mouse button among the fingers

struct Editing {
    Key key;
    EditKey meaning;
};
constexpr Editing editing[] = {{Key::Left, EditKey::Left},     {Key::Right, EditKey::Right},
                               {Key::Home, EditKey::Home},     {Key::End, EditKey::End},
                               {Key::Return, EditKey::Enter},  {Key::Backspace, EditKey::Backspace},
                               {Key::Escape, EditKey::Escape}, {Key::Delete, EditKey::Delete}};

bool IsTouching(int finger) {
    return std::any_of(Touches::All().begin(), Touches::All().end(),
                       [=](const Touch& touch) { return touch.finger == finger && touch.phase < TouchPhase::Ended; });
}

}  // namespace

struct InputStep {
    static inline const bool installed = [] { return Loop::On(Step::Input, "input", Input::NextFrame), true; }();
};

void Input::Inject(InputEvent event) { waiting.push_back(std::move(event)); }
Vector2 Input::MouseDelta() { return mouseDelta; }
Vector2 Input::Wheel() { return wheel; }
Vector2 Input::Stick() { return stick; }
Vector3 Input::Tilt() { return tilt; }
bool Input::IsHidden() { return hidden; }
InputMeans Input::Means() {
    if (isGamepad) return InputMeans::Gamepad;
    return isTouched.value_or(SystemEvents::HasTouchScreen()) ? InputMeans::Fingers : InputMeans::Keyboard;
}
bool Input::IsMouseHeld(PointerButton button) { return mouseButtons[static_cast<size_t>(button)]; }

void Input::NextFrame() {
    Keys::NextFrame();
    Touches::NextFrame();
    mouseDelta = wheel = Vector2(0);
    if (Window::IsOpen()) SystemEvents::Collect(waiting, Device::SecondsAsleep());
    auto events = std::move(waiting);
    waiting.clear();
    for (const InputEvent& event : events) Guard([&] { Take(event); });
    WheelPinch::NextFrame();
}

void Input::Take(const InputEvent& event) {
    using Kind = InputEvent::Kind;
    switch (event.kind) {
        case Kind::FingerDown:
        case Kind::FingerMove:
        case Kind::FingerUp:
        case Kind::FingerCancel: return TakeFinger(event);
        case Kind::MouseMove:
        case Kind::MouseDown:
        case Kind::MouseUp: return TakeMouse(event);
        case Kind::Wheel: return TakeWheel(event);
        case Kind::KeyDown: return TakeKey(event);
        case Kind::KeyUp: return Keys::Set(event.key, false);
        case Kind::Text:
            // A Russian keyboard writes a letter with shortcuts, too.
            if (!Keys::IsHeld(Key::Control)) PointerRouter::Type(event.text);
            return;
        case Kind::Stick: return TakeStick(event);
        case Kind::PadGone: return TakeAwayPad();
        case Kind::Tilt: tilt = event.tilt; return;
        case Kind::Away: return ReleaseAll();
        case Kind::Hide: return SetHidden(true);
        case Kind::Show: return SetHidden(false);
        case Kind::Resize:
            return Window::Resize(static_cast<int>(event.position.x), static_cast<int>(event.position.y));
        case Kind::Quit:
            PointerRouter::Select(nullptr);  // what stands in a text field counts, as when he leaves it otherwise
            return Loop::Quit();
    }
}

void Input::TakeFinger(const InputEvent& event) {
    using Kind = InputEvent::Kind;
    isTouched = true;
    isGamepad = false;
    if (event.kind == Kind::FingerDown) {
        int finger = Touches::Begin(event.finger, event.position);
        if (finger >= 0) PointerRouter::Press(finger, event.position);
        return;
    }
    int finger = Touches::Move(event.finger, event.position);
    if (finger < 0) return;
    if (event.kind == Kind::FingerMove) return PointerRouter::Move(finger, event.position);
    bool cancelled = event.kind == Kind::FingerCancel;
    Touches::End(event.finger, cancelled);
    cancelled ? PointerRouter::Cancel(finger) : PointerRouter::Release(finger, event.position);
    PointerRouter::Leave(finger);
}

// The left button is a finger. Without it the mouse only hovers, as long as no finger has its pointer.
void Input::TakeMouse(const InputEvent& event) {
    mouseDelta += event.position - mouse;
    mouse = event.position;
    int finger = Touches::Move(MouseFinger, mouse);
    if (event.kind == InputEvent::Kind::MouseMove) {
        if (finger >= 0 || !IsTouching(MousePointer)) PointerRouter::Move(std::max(finger, MousePointer), mouse);
        return;
    }
    bool down = event.kind == InputEvent::Kind::MouseDown;
    mouseButtons[static_cast<size_t>(event.button)] = down;
    if (event.button != PointerButton::Left)
        finger = MousePointer;
    else if (down)
        finger = Touches::Begin(MouseFinger, mouse);
    else
        Touches::End(MouseFinger, false);
    if (finger < 0) return;
    down ? PointerRouter::Press(finger, mouse, event.button) : PointerRouter::Release(finger, mouse, event.button);
    if (!down && finger != MousePointer) PointerRouter::Leave(finger);
}

void Input::TakeWheel(const InputEvent& event) {
    wheel += event.notches;
    if (PointerRouter::Scroll(mouse, event.notches) || mouseButtons[0]) return;
    WheelPinch::Turn(mouse, event.notches.y, Keys::IsHeld(Key::Shift));
}

void Input::TakeKey(const InputEvent& event) {
    if (event.key == Key::F11) {  // the window's own, whatever the game is doing
        if (!event.repeated) Window::SwitchFullScreen();
        return;
    }
    if (PointerRouter::WantsText()) {
        for (const Editing& one : editing)
            if (one.key == event.key) PointerRouter::Edit(one.meaning);
        if (Keys::IsHeld(Key::Control)) {
            if (event.key == Key::A) PointerRouter::Edit(EditKey::MarkAll);
            if (event.key == Key::V) PointerRouter::Type(Device::Clipboard());
        }
        if (event.key != Key::Control && event.key != Key::Shift) return;
    }
    if (event.repeated) return;
    // Phones have a back button, too, and others that the game doesn't know; a gamepad's are no keys to speak of.
    if (IsOnKeyboard(event.key) && event.key != Key::Escape) isTouched = isGamepad = false;
    if (event.key >= Key::PadA) isGamepad = true;
    Keys::Set(event.key, true);
    if (event.key == Key::Return) PointerRouter::Submit();
}

// One that is worn out or lies on its side is never quite at rest.
void Input::TakeStick(const InputEvent& event) {
    constexpr float Meant = 0.5f;
    stick = event.position;
    if (Length(stick) > Meant) isGamepad = true;
}

void Input::TakeAwayPad() {
    stick = Vector2(0);
    for (int key = static_cast<int>(Key::PadA); key < static_cast<int>(Key::Count); ++key)
        Keys::Set(static_cast<Key>(key), false);
    isGamepad = false;
}

void Input::SetHidden(bool now) {
    if (hidden == now) return;
    hidden = now;
    if (hidden) ReleaseAll();
    Loop::Pause(hidden);
}

// What is let go while nobody looks, or over another window, is never told.
void Input::ReleaseAll() {
    for (const Touch& touch : List<Touch>(Touches::All())) PointerRouter::Cancel(touch.finger);
    PointerRouter::Cancel(MousePointer);  // its other buttons are no fingers
    Touches::CancelAll();
    WheelPinch::Clear();
    Keys::ReleaseAll();
    mouseButtons = {};
    stick = Vector2(0);
}

void Input::Reset() {
    waiting.clear();
    Keys::ReleaseAll();
    Keys::NextFrame();
    Touches::Clear();
    WheelPinch::Clear();
    PointerRouter::Reset();
    mouse = mouseDelta = wheel = stick = Vector2(0);
    tilt = Vector3(0);
    mouseButtons = {};
    hidden = false;
    isTouched.reset();
    isGamepad = false;
}

}  // namespace Engine
