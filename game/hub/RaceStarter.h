#pragma once

#include "game/race/RaceData.h"
#include "game/ui/SplashScreenType.h"

// The way from the menus into a race. It runs on the open screen, and one at a time: another press meanwhile does
// nothing.
namespace Game::RaceStarter {

enum class Rivals {
    Kept,   // those of the last time, if they never raced
    Fresh,  // others, from other players where the game has them
};

void Start(RaceOrigin series, Rivals rivals);           // the next race of that series
void Start(Ptr<RaceData> race, SplashScreenType card);  // with its intro card
bool IsRunning();

// After a race the player may ask for another try: it starts as soon as the hub is there.
bool IsRepeatAsked();
void Repeat();

}  // namespace Game::RaceStarter
