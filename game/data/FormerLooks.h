#pragma once

#include <string>

#include "game/data/UserData.h"

namespace Game {

// Saves until 1.5.17 say some things about cars otherwise. `text` is what the save was read from.
void BringLooksUpToDate(UserSaveData& save, const std::string& text);

}  // namespace Game
