#pragma once

#include "engine/core/DateTime.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileEconomy.h"

// The static crates of the hub fill with cups: one for each league point that the player wins, and a defeat takes them
// again. Who doesn't want to wait opens one for gold; one of them is always cheaper for a while.
namespace Game::StaticCrateRules {

inline constexpr const char* Types[] = {"silver", "gold", "crown", "magic"};

Ptr<CrateStaticSlotData> GetSlot(const std::string& type);  // made when the player has none
void AddCups(int cups);                                     // to each of them; never below 0
int GetCupsToOpen(const CrateStaticSlotData& slot);         // of the player's league

int GetFullPrice(int cupsToOpen, int cups);  // gold
int GetDiscountPrice(int fullPrice);
bool IsCheaper(const CrateStaticSlotData& slot, int fullPrice);  // the smallest prices can't fall
int GetPrice(const CrateStaticSlotData& slot);
int GetDiscountPercent();
// Each opens a crate before the player. False, with nothing changed, when it isn't full, without the gold, or when it
// costs another amount by now than the one that was shown.
bool Open(CrateStaticSlotData& slot);                         // cups that are too much stay for the next one
bool OpenForGold(CrateStaticSlotData& slot, int shownPrice);  // its cups are used up

TimeSpan GetDiscountLeft(const CrateStaticSlotData& slot);  // never below zero
// When the time of the cheaper one is over, or there is none, the next one is picked by chance: true when it moved.
bool MoveDiscount(const List<Ptr<CrateStaticSlotData>>& slots);

}  // namespace Game::StaticCrateRules
