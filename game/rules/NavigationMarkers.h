#pragma once

#include "game/data/UserData.h"
#include "game/rules/RaceOrigin.h"

// What waits for the player behind the tabs of the menu.
namespace Game::NavigationMarkers {

bool IsMarketWaiting(const UserData& user);             // something that costs nothing
bool IsKindNew(const UserData& user, RaceOrigin kind);  // of races: open, and never chosen; not the one all begin with
bool IsFlagWaiting(const ProfileData& profile);         // he still wears the first one

int CountCardsToRaise(const ProfileData& profile);  // with enough copies for the next level, but for the last one
int CountMissionsDone(const ProfileData& profile);  // of the sponsors, with their prizes not taken

}  // namespace Game::NavigationMarkers
