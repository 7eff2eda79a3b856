#pragma once

#include "engine/core/Task.h"
#include "game/Game.h"

// What the screens ask of the backend. The player stays in front of a dialog until it answers.
namespace Game::NetworkUtils {

Task<> UpdateTime();  // sets the game's clock; nothing while the game is played offline

}  // namespace Game::NetworkUtils
