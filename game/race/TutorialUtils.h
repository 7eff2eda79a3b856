#pragma once

#include "game/Game.h"

namespace Game::TutorialUtils {

void Execute(int triggerId);  // what the tutorial race does at that place of the road; nothing for any other

}  // namespace Game::TutorialUtils
