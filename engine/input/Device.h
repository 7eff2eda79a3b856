#pragma once

#include <string>

#include "engine/core/Math.h"

namespace Engine {

// What the game runs on.
class Device {
public:
    static const std::string& ApplicationVersion();  // a.b.c; stands in the project's CMakeLists.txt
    static int SystemLanguage();                     // Russian 30, any other is played in English 10
    static const std::string& Id();                  // the same with every start, tells nothing else about the device
    static Vector2 ScreenSize();                     // pixels, whatever size the 3D picture has
    static bool IsNetworkReachable();                // whether there is a network at all; asks no server
    static std::string ProgramFolder();              // where the running program lies, however it was started
    static double SecondsSinceStart();               // real ones; they go on while the device sleeps
    static double SecondsAsleep();                   // how long it has slept, since it was switched on

    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
    static bool OpenUrl(const std::string& address);    // in the player's browser; only web and mail addresses
    static bool OpenSettings(const std::string& page);  // of the device itself; false where it has no such page
    static bool Vibrate();                              // once, shortly; false when nothing can
};

}  // namespace Engine
