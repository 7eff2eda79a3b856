#pragma once

#include <string>

#include "game/data/ConfigEconomy.h"

namespace Game::CardUtils {

Ptr<CarCardData> GetCard(const std::string& id);  // of the player; none while he has no such card
// What a card or any other resource is called: "Lucky chips", but "Lucky chip" for one.
std::string GetTitlecard(const ResourceConfig& config, int amount = 0);
// The level that a card is stored with, from the one that players see.
int GetCardMetaLevel(const std::string& cardID, int visualLevel);

}  // namespace Game::CardUtils
