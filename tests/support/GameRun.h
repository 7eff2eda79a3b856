#pragma once

#include <functional>
#include <string>

#include "game/ui/UiController.h"

// The whole game in a test: starts with the base scene and a data folder of its own, ends with this object. The next
// run finds what the last one saved, unless it begins anew.
class GameRun {
public:
    enum class Data { Fresh, Kept };
    explicit GameRun(Data data = Data::Fresh);
    ~GameRun();

    // Runs frames until it is true; false after so many seconds of the game in which no other thread was at work.
    static bool Until(const std::function<bool()>& condition, float seconds = 30);
    static void Wait(float seconds);            // and until what other threads do is done: a save is on the disk then
    static bool Claim();                        // the car that is handed over, and on from there
    static bool ToHub();                        // a new player, past his first car
    static bool IsOn(Game::ScreenType screen);  // open, set up, and no overlay before it
    static std::string Folder();                // where this run keeps its files, ends with a slash

    // Seconds. Two steps: however many it takes to load, a race begins with a whole one.
    static inline float frame = 0.04f;
};
