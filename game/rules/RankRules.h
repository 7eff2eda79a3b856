#pragma once

#include <string>

#include "game/data/CarData.h"
#include "game/data/ConfigCars.h"

// The racing ranks of a car: its experience, from races and from "Raise" in the upgrade screen, leads to them, and
// every rank that it reaches has a prize to be taken once. Its racing tour leads to the same ranks and prizes, by the
// points of its series races alone.
namespace Game::RankRules {

using Rank = CarRacingRewardsConfig;

const Rank& Reached(int points);                  // the first one for a new car
const Rank& Next(int points);                     // the last one when all are reached
float GetProgress(const Rank& rank, int points);  // from the rank before it, 0 to 1
int GetTourPoints(const CarData& car);
int GetWinsLeft(const CarData& car);  // of the tour, to the next rank; 0 when there is none, or when wins bring nothing

std::string GetPrize(const CarData& car, const Rank& rank);  // as the configuration writes it; none for the first rank
bool IsClaimed(const CarData& car, const Rank& rank);
bool CanClaim(const CarData& car, const Rank& rank, int points);  // with its experience, or those of its tour
int CountWaiting(const CarData& car);                             // with its experience
int CountWaiting(const CarData& car, int points);                 // with so many
bool IsTourWaiting();                                             // for one of the player's cars
// With the VIP prize while that status runs. False, with nothing changed, when there is nothing to take.
bool Claim(const CarData& car, const Rank& rank);

}  // namespace Game::RankRules
