#pragma once

#include "game/Game.h"
#include "game/ui/ScreenType.h"

namespace Game::RaceExit {

// Where a race leads: to the hub, or back to the developers' set-up if it began there.
ScreenType Screen();

}  // namespace Game::RaceExit
