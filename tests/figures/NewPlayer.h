#pragma once

#include "tests/support/GameRun.h"

namespace Figures {

// The game of a player who has just taken his first car.
class NewPlayer {
public:
    NewPlayer();

private:
    GameRun run;
};

}  // namespace Figures
