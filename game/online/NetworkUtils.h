#pragma once

#include "engine/core/List.h"
#include "engine/core/Pointers.h"
#include "engine/core/Task.h"
#include "game/Game.h"

namespace Game {
struct RaceMember;
}

// What the screens ask of the backend. The player stays in front of a dialog until it answers.
namespace Game::NetworkUtils {

Task<> UpdateTime();  // sets the game's clock; nothing while the game is played offline
// Cars of other players with about as many league points; none while the game is played offline.
Task<List<Ptr<RaceMember>>> GetSeriesRivals();

}  // namespace Game::NetworkUtils
