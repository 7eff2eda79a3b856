#pragma once

#include <string>

#include "game/data/UserData.h"

namespace Game {

// Saves of before kept one season that had ended, and the numbers of all others. `text` is the save's own.
void TakeFormerSeasons(ProfileData& profile, const std::string& text);

}  // namespace Game
