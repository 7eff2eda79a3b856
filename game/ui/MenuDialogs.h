#pragma once

#include <string>

// Dialogs that need no more than a line.
namespace Game::MenuDialogs {

void Tell(const std::string& textKey);  // that text, and a button

}  // namespace Game::MenuDialogs
