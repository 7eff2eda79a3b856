#include "engine/input/SystemEvents.h"

#include <SDL.h>

#include <csignal>
#include <utility>

#include "engine/draw/Window.h"
#include "engine/input/Gamepad.h"
#include "engine/ui/PointerRouter.h"

namespace Engine {

namespace {

using EventKind = InputEvent::Kind;

struct KeyRange {  // keys that follow each other here and there
    SDL_Scancode first, last;
    Key key;
};
constexpr KeyRange keys[] = {
    {SDL_SCANCODE_LEFT, SDL_SCANCODE_LEFT, Key::Left},
    {SDL_SCANCODE_RIGHT, SDL_SCANCODE_RIGHT, Key::Right},
    {SDL_SCANCODE_UP, SDL_SCANCODE_UP, Key::Up},
    {SDL_SCANCODE_DOWN, SDL_SCANCODE_DOWN, Key::Down},
    {SDL_SCANCODE_SPACE, SDL_SCANCODE_SPACE, Key::Space},
    {SDL_SCANCODE_RETURN, SDL_SCANCODE_RETURN, Key::Return},
    {SDL_SCANCODE_KP_ENTER, SDL_SCANCODE_KP_ENTER, Key::Return},
    {SDL_SCANCODE_ESCAPE, SDL_SCANCODE_ESCAPE, Key::Escape},
    {SDL_SCANCODE_AC_BACK, SDL_SCANCODE_AC_BACK, Key::Escape},
    {SDL_SCANCODE_BACKSPACE, SDL_SCANCODE_BACKSPACE, Key::Backspace},
    {SDL_SCANCODE_DELETE, SDL_SCANCODE_DELETE, Key::Delete},
    {SDL_SCANCODE_HOME, SDL_SCANCODE_HOME, Key::Home},
    {SDL_SCANCODE_END, SDL_SCANCODE_END, Key::End},
    {SDL_SCANCODE_TAB, SDL_SCANCODE_TAB, Key::Tab},
    {SDL_SCANCODE_LSHIFT, SDL_SCANCODE_LSHIFT, Key::Shift},
    {SDL_SCANCODE_RSHIFT, SDL_SCANCODE_RSHIFT, Key::Shift},
    {SDL_SCANCODE_LCTRL, SDL_SCANCODE_LCTRL, Key::Control},
    {SDL_SCANCODE_RCTRL, SDL_SCANCODE_RCTRL, Key::Control},
    {SDL_SCANCODE_KP_0, SDL_SCANCODE_KP_0, Key::Keypad0},
    {SDL_SCANCODE_KP_1, SDL_SCANCODE_KP_9, Key::Keypad1},
    {SDL_SCANCODE_0, SDL_SCANCODE_0, Key::Digit0},
    {SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Digit1},
    {SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1},
    {SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A},
};

Key KeyOf(const SDL_Keysym& pressed) {
    // Latin letters by what is written on them, all others by their place.
    if (pressed.sym >= SDLK_a && pressed.sym <= SDLK_z)
        return static_cast<Key>(static_cast<int>(Key::A) + pressed.sym - SDLK_a);
    for (const KeyRange& range : keys)
        if (pressed.scancode >= range.first && pressed.scancode <= range.last)
            return static_cast<Key>(static_cast<int>(range.key) + pressed.scancode - range.first);
    return pressed.sym > SDLK_SPACE && !(pressed.sym & SDLK_SCANCODE_MASK) ? Key::Other : Key::None;
}

// The window counts in its own units, from the top; a hidden one in those of the picture.
Vector2 Pixel(int x, int y) {
    int width = Window::Width(), height = Window::Height();
    if (Window::HasDisplay()) SDL_GetWindowSize(Window::Handle(), &width, &height);
    auto wide = static_cast<float>(Window::Width()), high = static_cast<float>(Window::Height());
    return {static_cast<float>(x) * wide / static_cast<float>(std::max(width, 1)),
            high - 1 - static_cast<float>(y) * high / static_cast<float>(std::max(height, 1))};
}

bool TranslateMouse(const SDL_Event& from, std::vector<InputEvent>& events) {
    switch (from.type) {
        case SDL_MOUSEMOTION:
            if (from.motion.which != SDL_TOUCH_MOUSEID)
                events.push_back({.kind = EventKind::MouseMove, .position = Pixel(from.motion.x, from.motion.y)});
            return true;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            int button = from.button.button;
            if (from.button.which == SDL_TOUCH_MOUSEID || button > SDL_BUTTON_RIGHT) return true;
            events.push_back({.kind = from.type == SDL_MOUSEBUTTONDOWN ? EventKind::MouseDown : EventKind::MouseUp,
                              .position = Pixel(from.button.x, from.button.y),
                              .button = button == SDL_BUTTON_LEFT    ? PointerButton::Left
                                        : button == SDL_BUTTON_RIGHT ? PointerButton::Right
                                                                     : PointerButton::Middle});
            return true;
        }
        case SDL_MOUSEWHEEL:
            events.push_back({.kind = EventKind::Wheel, .notches = {from.wheel.preciseX, from.wheel.preciseY}});
            return true;
        default: return false;
    }
}

bool TranslateFinger(const SDL_Event& from, std::vector<InputEvent>& events) {
    EventKind kind = from.type == SDL_FINGERDOWN ? EventKind::FingerDown
                     : from.type == SDL_FINGERUP ? EventKind::FingerUp
                                                 : EventKind::FingerMove;
    if (kind == EventKind::FingerMove && from.type != SDL_FINGERMOTION) return false;
    // Fingers come in shares of the window.
    Vector2 place{from.tfinger.x * static_cast<float>(Window::Width()),
                  (1 - from.tfinger.y) * static_cast<float>(Window::Height())};
    events.push_back({.kind = kind, .finger = from.tfinger.fingerId, .position = place});
    return true;
}

bool TranslateWindow(const SDL_Event& from, std::vector<InputEvent>& events) {
    if (from.type != SDL_WINDOWEVENT) return false;
    switch (from.window.event) {
        case SDL_WINDOWEVENT_FOCUS_LOST: events.push_back({.kind = EventKind::Away}); break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN: events.push_back({.kind = EventKind::Hide}); break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN: events.push_back({.kind = EventKind::Show}); break;
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            if (Window::HasDisplay()) {
                int width = 0, height = 0;
                SDL_GL_GetDrawableSize(Window::Handle(), &width, &height);
                events.push_back({.kind = EventKind::Resize, .position = {width, height}});
            }
            break;
        default: break;
    }
    return true;
}

// Sensors feel what holds the device up, along the edges that it was built with. The game wants to know where down is,
// along the edges of the picture.
Vector3 Tilt(const float* felt) {
    Vector3 down = -Vector3(felt[0], felt[1], felt[2]) / SDL_STANDARD_GRAVITY;
    switch (SDL_GetDisplayOrientation(0)) {
        case SDL_ORIENTATION_LANDSCAPE: return {-down.y, down.x, down.z};  // its right edge is up
        case SDL_ORIENTATION_LANDSCAPE_FLIPPED: return {down.y, -down.x, down.z};
        case SDL_ORIENTATION_PORTRAIT_FLIPPED: return {-down.x, -down.y, down.z};
        default: return down;
    }
}

void TranslateOther(const SDL_Event& from, std::vector<InputEvent>& events) {
    switch (from.type) {
        case SDL_KEYDOWN:
            // Who wants to fill the screen, as other programs do then, hasn't pressed the orange button.
            if (from.key.keysym.sym == SDLK_RETURN && (from.key.keysym.mod & KMOD_ALT)) break;
            [[fallthrough]];
        case SDL_KEYUP:
            events.push_back({.kind = from.type == SDL_KEYDOWN ? EventKind::KeyDown : EventKind::KeyUp,
                              .key = KeyOf(from.key.keysym),
                              .repeated = from.key.repeat != 0});
            break;
        case SDL_TEXTINPUT: events.push_back({.kind = EventKind::Text, .text = from.text.text}); break;
        case SDL_SENSORUPDATE: events.push_back({.kind = EventKind::Tilt, .tilt = Tilt(from.sensor.data)}); break;
        case SDL_APP_DIDENTERBACKGROUND: events.push_back({.kind = EventKind::Hide}); break;
        case SDL_APP_DIDENTERFOREGROUND: events.push_back({.kind = EventKind::Show}); break;
        case SDL_QUIT:
        case SDL_APP_TERMINATING: events.push_back({.kind = EventKind::Quit}); break;
        default: break;
    }
}

// The end of the terminal or of the desktop session ends the game as a closed window does: it saves. (The library does
// the same for the other signals.) What is written to a terminal that is gone must not end it before.
volatile std::sig_atomic_t isSessionOver = 0;

// Once: what the window itself doesn't bring along.
void OpenDevices() {
    if (std::signal(SIGHUP, [](int) { isSessionOver = 1; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // "nohup"
    std::signal(SIGPIPE, SIG_IGN);
    SDL_EnableScreenSaver();  // the device falls asleep when its owner wants it to
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    if (SDL_InitSubSystem(SDL_INIT_SENSOR)) return;
    for (int i = 0; i < SDL_NumSensors(); ++i)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) {
            SDL_SensorOpen(i);
            break;
        }
}

// Since it was asked last.
bool HasSlept(double secondsAsleep) {
    constexpr double Shortest = 1;
    static double before = secondsAsleep;
    return secondsAsleep - std::exchange(before, secondsAsleep) > Shortest;
}

}  // namespace

bool SystemEvents::HasTouchScreen() { return SDL_GetNumTouchDevices() > 0; }

void SystemEvents::Collect(std::vector<InputEvent>& events, double secondsAsleep) {
    [[maybe_unused]] static const bool opened = (OpenDevices(), true);
    // On phones this shows and hides the keyboard.
    if (PointerRouter::WantsText() != static_cast<bool>(SDL_IsTextInputActive()))
        PointerRouter::WantsText() ? SDL_StartTextInput() : SDL_StopTextInput();
    if (isSessionOver) {
        isSessionOver = 0;
        events.push_back({.kind = InputEvent::Kind::Quit});
    }
    // The device wakes up before its owner is back. Who had minimised the game finds it so.
    if (HasSlept(secondsAsleep) && !Input::IsHidden())
        for (EventKind kind : {EventKind::Hide, EventKind::Show}) events.push_back({.kind = kind});
    SDL_Event event;
    while (SDL_PollEvent(&event)) Translate(event, events);
}

void SystemEvents::Translate(const SDL_Event& from, std::vector<InputEvent>& events) {
    if (!TranslateMouse(from, events) && !TranslateFinger(from, events) && !TranslateWindow(from, events) &&
        !Gamepad::Translate(from, events))
        TranslateOther(from, events);
}

}  // namespace Engine
