#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

// Where a player's account lives. The numbers are known to the backend.
enum class SocialNetworkType { NONE = 0, GOOGLE_PLAY = 1, APPLE = 2, STEAM = 3, XIAOMI = 4, FACEBOOK = 50 };
ENUM(SocialNetworkType)

}  // namespace Game
