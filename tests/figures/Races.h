#pragma once

#include <functional>
#include <vector>

#include "game/race/RaceController.h"

// Whole races, driven by program through the race's own screen, as fast as the processor can.
namespace Figures {

// How a race went for the player.
struct Result {
    bool isWon = false;
    float seconds = 0;  // of the player
    float margin = 0;   // seconds ahead of the best rival or of the time limit; below zero: behind
    int hits = 0;
    int closePasses = 0;
    float topSpeed = 0;     // m/s
    float steadyShare = 0;  // of the time: neither getting faster nor slower
};

// Holds the arrow key of this side, -1 for left, until told otherwise; or a thumb on this half of the screen.
void Steer(int side);
void SteerByThumbs(bool wanted);

// Called with every frame after GO.
using Driver = std::function<void(Game::RaceController& race)>;
void Idle(Game::RaceController&);  // touches nothing
// Does what the hints ask for, when they ask.
void ObeyHints(Game::RaceController&);
// Keeps out of the traffic, uses nitro when there is enough of it, and drifts through bends; or steers as well and
// leaves both alone.
Driver GoodDriver(bool onlySteers = false);
// Drag races: when the needle is in the green; and also with warm tyres, and nitro right after GO.
void Shift(Game::RaceController& race);
Driver ShiftWell();
void Drift(Game::CarControl& me, bool isRight);
// Drift trains, as the game advises: steers into bends, which hold a slide that long, and changes sides on the
// straight.
void Swing(Game::RaceController& race);
Driver BestDriver(const Game::RaceData& race);  // of these, for its kind

// Closes what is shown and unloads its scenes.
void EmptyStage();
// Brings the open race to GO: what is shown before is skipped, and the start is a good one.
void Start(Game::RaceController& race);
// Opens the race, too.
Game::RaceController& Begin(const Game::Ptr<Game::RaceData>& race);
void Advance(float seconds);
// To its end; its screen books it.
Result Drive(const Game::Ptr<Game::RaceData>& race, const Driver& driver);
Game::Ptr<Game::RaceData> SeriesRace(Game::RaceOrigin series, int wins);
// All kinds take turns, series at any streak.
Game::Ptr<Game::RaceData> RaceOfAnyKind(int turn);

}  // namespace Figures
