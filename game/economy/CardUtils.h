#pragma once

#include <string>

#include "game/Game.h"

namespace Game::CardUtils {

// The level that a card is stored with, from the one that players see.
int GetCardMetaLevel(const std::string& cardID, int visualLevel);

}  // namespace Game::CardUtils
