#pragma once

#include <functional>

#include "engine/core/List.h"
#include "game/Game.h"
#include "game/data/ResourceItem.h"

namespace Game {

// Pays the prizes of a place in one step with the mark that they are taken. Crates are opened at once, those of the
// player's league; what the game doesn't know is passed over.
void PayPlacePrizes(const List<ResourceItem>& prizes, const std::function<void()>& mark);

}  // namespace Game
