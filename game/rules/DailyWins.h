#pragma once

#include "engine/core/DateTime.h"
#include "game/data/ConfigEconomy.h"

// Who wins enough races within some hours gets a crown crate; then he waits as long for the next one.
namespace Game::DailyWins {

int GetTarget();
int GetWins();
TimeSpan GetCountingTime();  // until the wins count from 0 again
TimeSpan GetWaitingTime();   // until the next crate can be claimed; below zero: now
bool IsWaiting();
bool CanClaim();
Ptr<LeagueCratesConfig> GetCrate();  // of the player's league
void CheckToRefresh();               // wins of older hours don't count
void CountWin();
void Claim();
std::string GetHint();  // how to come by the next crate

}  // namespace Game::DailyWins
