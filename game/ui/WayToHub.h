#pragma once

#include <string>

#include "engine/core/Task.h"
#include "game/Game.h"

namespace Game::WayToHub {

// From anywhere, behind a cover: with that car on the stage (none: the active one). One of the player's own becomes the
// active one. Windows that were open there when he left wait for him, or close.
Task<> Open(std::string model = "", bool closesWindows = false);
// Of a button that leads there with a car of the player: whether he drives that one already.
std::string TextFor(const std::string& model);

}  // namespace Game::WayToHub
