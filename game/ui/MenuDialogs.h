#pragma once

#include "game/economy/MarketController.h"
#include "game/ui/UiController.h"

// What the menu's panels lead to.
namespace Game::MenuDialogs {

void Tell(const std::string& textKey);  // a message with a button
Hold<MarketController> OpenMarket(MarketControllerTab tab);

}  // namespace Game::MenuDialogs
