#pragma once

#include "engine/core/Task.h"
#include "game/rules/Challenges.h"

namespace Game {

// After a won challenge: its crates open one after another, then the rest is shown. Over when all is closed.
Task<> ShowChallengePrizes(Challenges::Prizes prizes);

}  // namespace Game
