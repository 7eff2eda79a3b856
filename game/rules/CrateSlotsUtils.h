#pragma once

#include "engine/core/DateTime.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"

// The timed places of the hub, where won crates wait. One opens at a time; the others can be opened for gold.
namespace Game::CrateSlotsUtils {

inline constexpr int Slots = 4;

// How long the crate takes to open, in whole seconds: with the booster as it is now, or as the caller says.
int GetUnlockTime(const LeagueCratesConfig& crate);
int GetUnlockTime(const LeagueCratesConfig& crate, bool isBoosted);
// Until it is open; not above zero when it is time.
TimeSpan GetRemaining(const CrateSlotData& data, int timeToUnlock);
// Gold for opening it now, never below 0. Without a time it takes that of the crate.
int GetOpeningCost(const CrateSlotData& data, int timeToUnlock = 0);

// Each opens the crate before the player and frees its place. False, with nothing changed, for one that isn't there any
// more, or without the gold.
bool Open(const Ptr<CrateSlotData>& slot);                         // whether its time is over, the caller knows
bool OpenForGold(const Ptr<CrateSlotData>& slot, int shownPrice);  // never for more: a booster may have ended since

int GetFirstFreeIndex();  // the number of places when all are taken
Ptr<LeagueCratesConfig> GetConfig(const CrateSlotData& data);

// The crate that the next win brings, by the queue of the configuration. None when the queue is empty.
Ptr<LeagueCratesConfig> GetNextCrate();

// What the crates of a league hold on average, and how many percent more that is than in the first one.
int GetAverageCardsToLeague(int leagueIndex);
int GetAverageCoinsToLeague(int leagueIndex);
int GetAdditionalPercentsOfCardsToLeague(int leagueIndex);
int GetAdditionalPercentsOfCoinsToLeague(int leagueIndex);

int GetRatingForOpenCrateCrown();

}  // namespace Game::CrateSlotsUtils
