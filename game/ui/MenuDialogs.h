#pragma once

#include "game/economy/MarketController.h"
#include "game/ui/UiController.h"

// Opens what the menu's panels lead to. Where the content has no such dialog yet, the player is told so; it gives none.
namespace Game::MenuDialogs {

bool Has(const std::string& name);
void Tell(const std::string& textKey);  // a message with a button
void TellNotOpenYet();

template <class T = DialogController>
Hold<T> Open(const std::string& name) {
    if (Has(name)) return UiController::Instance()->ShowDialog<T>(name);
    TellNotOpenYet();
    return {};
}
Hold<MarketController> OpenMarket(MarketControllerTab tab);

}  // namespace Game::MenuDialogs
