#pragma once

#include "game/data/ConfigEconomy.h"
#include "game/data/ConfigRaces.h"
#include "game/data/ResourceItem.h"
#include "game/rules/RaceOrigin.h"

// Minigames with a goal and a prize of their own, others every day. Each can be won once; enough of them bring a crate.
namespace Game::Challenges {

struct Terms {
    RaceOrigin origin = RaceOrigin::Random;  // Donuts, Eight or BrakeRaces; Random for what the game doesn't know
    float goal = 0;                          // donuts to drive, or seconds
};
Terms GetTerms(const ChallengeConfig& challenge);

List<Ptr<ChallengeConfig>> GetToday();  // those that open first come first; since the last reset none of them is won
bool IsUnlocked(const ChallengeConfig& challenge);  // by the player's level
bool IsComplete(const ChallengeConfig& challenge);
int CountWaiting();  // that the player can win now, and the crate when it can be taken

struct Prizes {  // granted already
    struct Crate {
        Ptr<LeagueCratesConfig> crate;
        List<ResourceItem> prizes;
    };
    List<Crate> crates;
    List<ResourceItem> others;
};
Prizes Win(int id);  // nothing the second time

int GetWinsNeeded();  // for the crate
bool CanClaimCrate();
Ptr<LeagueCratesConfig> GetCrate();  // of the player's league; none when it has none
bool ClaimCrate();                   // opens it, and the wins begin at 0

// The event that tells of it.
inline constexpr const char* CRATE_CLAIMED = "ChallengeCrateClaimed";

}  // namespace Game::Challenges
