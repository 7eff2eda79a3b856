#include "engine/input/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <time.h>

#include <fstream>

#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/files/Crypto.h"
#include "engine/input/Gamepad.h"

namespace Engine {

namespace {

double ReadClock(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}
const double start = ReadClock(CLOCK_BOOTTIME);

std::string ownClipboard;  // while there is no window, and for devices that have none

}  // namespace

const std::string& Device::ApplicationVersion() {
    static const std::string version = APPLICATION_VERSION;
    return version;
}

int Device::SystemLanguage() {
    constexpr int English = 10, Russian = 30;
    SDL_Locale* preferred = SDL_GetPreferredLocales();
    bool russian = preferred && preferred->language && std::string(preferred->language) == "ru";
    SDL_free(preferred);
    return russian ? Russian : English;
}

const std::string& Device::Id() {
    static const std::string id = [] {
        std::string machine;
        std::ifstream("/etc/machine-id") >> machine;
        if (machine.empty()) std::ifstream("/etc/hostname") >> machine;
        return Md5("four-lanes-west " + machine);
    }();
    return id;
}

std::string Device::ProgramFolder() {
    char* folder = SDL_GetBasePath();
    std::string path = folder ? folder : ".";
    SDL_free(folder);
    return path;
}

Vector2 Device::ScreenSize() { return {Window::Width(), Window::Height()}; }

bool Device::IsNetworkReachable() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all)) return false;
    bool found = false;
    for (ifaddrs* one = all; one; one = one->ifa_next) {
        bool ready = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        int family = one->ifa_addr ? one->ifa_addr->sa_family : AF_UNSPEC;
        found |= ready && (family == AF_INET || family == AF_INET6);
    }
    freeifaddrs(all);
    return found;
}

double Device::SecondsSinceStart() { return ReadClock(CLOCK_BOOTTIME) - start; }
// The one clock goes on meanwhile, the other doesn't.
double Device::SecondsAsleep() { return ReadClock(CLOCK_BOOTTIME) - ReadClock(CLOCK_MONOTONIC); }

void Device::SetClipboard(const std::string& text) {
    ownClipboard = text;
    if (Window::HasDisplay()) SDL_SetClipboardText(text.c_str());
}

std::string Device::Clipboard() {
    if (!Window::HasDisplay()) return ownClipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

bool Device::OpenUrl(const std::string& address) {
    bool known = false;
    for (const char* scheme : {"https://", "http://", "mailto:"}) known |= address.starts_with(scheme);
    if (!known) Log::Warning("not opened, as it is no web or mail address: " + address);
    return known && Window::HasDisplay() && SDL_OpenURL(address.c_str()) == 0;
}

bool Device::OpenSettings(const std::string&) { return false; }  // a phone's build asks the system

bool Device::Vibrate() {
    constexpr float Strength = 0.6f;
    constexpr int Milliseconds = 200;
    if (Gamepad::Rumble(Strength, Milliseconds)) return true;
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC)) return false;
    static SDL_Haptic* motor = SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
    return motor && SDL_HapticRumbleInit(motor) == 0 && SDL_HapticRumblePlay(motor, Strength, Milliseconds) == 0;
}

}  // namespace Engine
