#pragma once

#include "game/data/UserData.h"
#include "game/rules/Purse.h"

// What races have won waits in the profile until the hub hands it out.
namespace Game::ReservedPrizes {

struct Payout {
    List<ResourceItem> prizes;
    List<Ptr<CrateSlotData>> crates;
    List<std::string> cratesWithoutPlace;  // not the player's unless he makes room
    Purse::NewLevel level;
    bool IsEmpty() const { return prizes.empty() && crates.empty() && cratesWithoutPlace.empty(); }
};

Ptr<CrateSlotData> PlaceCrate(const std::string& id);  // none when all places are taken
Payout Pay(UserData& user);                            // all at once, and saves

}  // namespace Game::ReservedPrizes
