#pragma once

#include <string>

#include "game/data/ConfigEconomy.h"

namespace Game::CardUtils {

// What a card or any other resource is called.
std::string GetTitlecard(const ResourceConfig& config);
// The level that a card is stored with, from the one that players see.
int GetCardMetaLevel(const std::string& cardID, int visualLevel);

}  // namespace Game::CardUtils
