#pragma once

#include "game/data/ConfigCompetition.h"

// The event of the day: chips open tiles, each for one more than the one before. What a tile pays depends only on how
// many were opened.
namespace Game::LuckyChips {

Ptr<LuckyCarsConfig> GetCurrentLuckyChipsEventIndex();  // of today; they go round from the profile's first day on

int GetTiles();
int GetHeld();
int GetPrice();  // of the next tile
bool IsOver();   // all are open
bool IsClaimed(int tile);
bool Open(int tile);  // pays its prize; false, with nothing changed, without enough chips or for one that is open

}  // namespace Game::LuckyChips
