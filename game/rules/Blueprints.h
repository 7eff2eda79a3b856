#pragma once

#include <string>

#include "game/data/ResourceItem.h"

// What blueprints, and the cards beside them, are worth.
namespace Game::Blueprints {

std::string RarityOf(const std::string& id);   // also of a card; empty for one that the game doesn't know
ResourceItem GetPrice(const std::string& id);  // of one: the same for all of its rarity

}  // namespace Game::Blueprints
