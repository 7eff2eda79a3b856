#pragma once

#include "game/rules/ReservedPrizes.h"
#include "tests/support/GameRun.h"

namespace Figures {

void CloseDialogs();  // "No silver", and what crates held

// The game of a player who has just taken his first car.
class NewPlayer {
public:
    NewPlayer();
    // After a race, three minutes since the last one: takes what was won, opens crates, and improves his cars as well
    // as he can. No quests, contracts, market.
    Game::ReservedPrizes::Payout TendGarage();
    bool spendsGold = true;
    bool takesPrizes = true;  // or leaves crates and what his league points have brought

private:
    GameRun run;
};

}  // namespace Figures
