#pragma once

#include <string>

// What the menu's panels lead to.
namespace Game::MenuDialogs {

void Tell(const std::string& textKey);  // a message with a button

}  // namespace Game::MenuDialogs
