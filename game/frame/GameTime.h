#pragma once

#include "game/Game.h"

// Game time as a whole. The engine keeps the clock; real time goes on.
namespace Game::GameTime {

void Pause();  // game time stands still; a second call changes nothing
void Unpause();
bool IsPaused();
void ResetTimeDefaults();  // whatever a race has changed

}  // namespace Game::GameTime
