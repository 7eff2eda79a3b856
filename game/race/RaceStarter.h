#pragma once

#include <functional>

#include "game/frame/SplashScreenType.h"
#include "game/rules/RaceData.h"

// The way from the menus into a race. It runs on the open screen, and one at a time: another press meanwhile does
// nothing.
namespace Game::RaceStarter {

enum class Rivals {
    Kept,   // those of the last time, if they never raced
    Fresh,  // others, from other players where the game has them
};

using Maker = std::function<Ptr<RaceData>()>;  // none when it can't be driven any more

void Start(RaceOrigin series, Rivals rivals);  // the next race of that series
// Any other, with its intro card. `begin` takes what it costs, when nothing can lead elsewhere any more.
void Start(Maker make, SplashScreenType card, std::function<void()> begin = {});
// While one lives, races wait behind their card: dialogs of the game's return would lie over them.
struct Hold {
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
};

bool IsRunning();

// After a race the player may ask for another try (UserData::RetryCurrentRace): the last race is made anew and starts
// as soon as the hub is there. False when nobody asked, or when it can't be driven any more.
bool Repeat();

}  // namespace Game::RaceStarter
