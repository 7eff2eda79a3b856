#include "engine/input/Gamepad.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

namespace {

SDL_GameController* pad = nullptr;
Vector2 place{0};

// In the order of Key::PadA and on.
constexpr SDL_GameControllerButton buttons[] = {SDL_CONTROLLER_BUTTON_A,
                                                SDL_CONTROLLER_BUTTON_B,
                                                SDL_CONTROLLER_BUTTON_X,
                                                SDL_CONTROLLER_BUTTON_Y,
                                                SDL_CONTROLLER_BUTTON_BACK,
                                                SDL_CONTROLLER_BUTTON_START,
                                                SDL_CONTROLLER_BUTTON_LEFTSHOULDER,
                                                SDL_CONTROLLER_BUTTON_RIGHTSHOULDER,
                                                SDL_CONTROLLER_BUTTON_DPAD_UP,
                                                SDL_CONTROLLER_BUTTON_DPAD_DOWN,
                                                SDL_CONTROLLER_BUTTON_DPAD_LEFT,
                                                SDL_CONTROLLER_BUTTON_DPAD_RIGHT};

Key KeyOf(int button) {
    auto found = std::find(std::begin(buttons), std::end(buttons), button);
    return found == std::end(buttons)
               ? Key::None
               : static_cast<Key>(static_cast<int>(Key::PadA) + static_cast<int>(found - std::begin(buttons)));
}

// A stick at rest never gives quite 0.
float Deflection(int raw) {
    constexpr float Still = 0.15f;
    float value = std::clamp(static_cast<float>(raw) / 32767.f, -1.f, 1.f);
    return std::abs(value) < Still ? 0 : (value - std::copysign(Still, value)) / (1 - Still);
}

void Close(std::vector<InputEvent>& events) {
    SDL_GameControllerClose(std::exchange(pad, nullptr));
    place = Vector2(0);
    events.push_back({.kind = InputEvent::Kind::PadGone});
}

// One that was there before goes on.
void OpenAnother() {
    for (int device = SDL_NumJoysticks() - 1; device >= 0 && !pad; --device)
        if (SDL_IsGameController(device)) pad = SDL_GameControllerOpen(device);
}

}  // namespace

bool Gamepad::Rumble(float strength, int milliseconds) {
    auto force = static_cast<Uint16>(std::clamp(strength, 0.f, 1.f) * 65535);
    return pad && SDL_GameControllerRumble(pad, force, force, static_cast<Uint32>(milliseconds)) == 0;
}

bool Gamepad::Translate(const SDL_Event& from, std::vector<InputEvent>& events) {
    using Kind = InputEvent::Kind;
    switch (from.type) {
        case SDL_CONTROLLERDEVICEADDED:
            if (pad) Close(events);
            pad = SDL_GameControllerOpen(from.cdevice.which);
            if (!pad) OpenAnother();
            return true;
        case SDL_CONTROLLERDEVICEREMOVED:
            if (pad && SDL_GameControllerFromInstanceID(from.cdevice.which) == pad) Close(events), OpenAnother();
            return true;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            events.push_back({.kind = from.type == SDL_CONTROLLERBUTTONDOWN ? Kind::KeyDown : Kind::KeyUp,
                              .key = KeyOf(from.cbutton.button)});
            return true;
        case SDL_CONTROLLERAXISMOTION:
            if (from.caxis.axis == SDL_CONTROLLER_AXIS_LEFTX) place.x = Deflection(from.caxis.value);
            if (from.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY) place.y = -Deflection(from.caxis.value);
            events.push_back({.kind = Kind::Stick, .position = place});
            return true;
        default: return false;
    }
}

}  // namespace Engine
