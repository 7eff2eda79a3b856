#pragma once

#include "game/rules/SeasonBoards.h"

// Which season runs, what the player has in it, and what he is owed for others; whatever clock his device had.
namespace Game::SeasonAccounts {

bool Follow(UserData& user);  // the clock; tells whether another season runs now

// A value for a board: of the running season, or the last one of a season that has ended.
struct Entry {
    const SeasonBoard* board;
    int season, value;
    bool isLast;  // its prize is paid by it: it stays in the profile until the backend has it
};
List<Entry> TakeEntries(UserData& user, bool isShared);  // what has to go up; once each, until it is answered
void Answered(UserData& user, const Entry& entry, bool isStored);
void Renew(UserData& user);  // his entries, since others see his name, his flag and his car there
bool IsLastDue(const SeasonBoard& board, int season);  // the backend hasn't got that value, and would still take it

void Pay(const SeasonBoard& board, int season);

}  // namespace Game::SeasonAccounts
