#pragma once

#include "game/data/ConfigCompetition.h"

// The path to glory: milestones of the league rating, each with a prize. One that is reached stays open only while the
// rating lasts, so a prize is to be taken before the next lost race.
namespace Game::PathToGlory {

int Next(int rating);                      // the first milestone above it; the last one when all are reached
int NextPrize(int rating);                 // the same, past those that were claimed; their number when none is left
float GetProgress(int index, int rating);  // from the milestone before it, 0 to 1
float GetPrizeProgress(int rating);        // towards NextPrize, from the last milestone that it has reached
bool IsClaimed(int index);
bool CanClaim(int index);
int CountWaiting(int rating);  // prizes of milestones that it has reached
bool Claim(int index);         // false, with nothing changed, when there is nothing to take

}  // namespace Game::PathToGlory
