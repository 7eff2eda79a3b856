#pragma once

#include "game/economy/MarketController.h"
#include "game/ui/UiController.h"

// Opens what the menu's panels lead to. A dialog that the content doesn't have gives a line in the log, and none.
namespace Game::MenuDialogs {

bool Has(const std::string& name);

template <class T = DialogController>
Hold<T> Open(const std::string& name) {
    return Has(name) ? UiController::Instance()->ShowDialog<T>(name) : Hold<T>();
}
Hold<MarketController> OpenMarket(MarketControllerTab tab);

}  // namespace Game::MenuDialogs
