#pragma once

#include <string>

namespace Game {

// Tells the player, in his language, what went wrong with the data. The caller goes on.
void ShowDataError(const std::string& textKey, const std::string& parameter = "");

}  // namespace Game
