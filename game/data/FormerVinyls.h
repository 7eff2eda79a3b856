#pragma once

#include <string>

#include "game/data/UserData.h"

namespace Game {

// Saves until 1.5.17 kept the player's own stickers aside while his car wore a ready-made set or none. They are back on
// the car: a set can be had again, his own couldn't. `text` is what the save was read from.
void TakeBackOwnVinyls(UserSaveData& save, const std::string& text);

}  // namespace Game
