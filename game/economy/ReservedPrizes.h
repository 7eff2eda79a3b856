#pragma once

#include "game/data/UserData.h"

// What races have won waits in the profile until the hub hands it out.
namespace Game::ReservedPrizes {

struct Payout {
    List<ResourceItem> prizes;
    List<Ptr<CrateSlotData>> crates;  // those that found a place; the others are lost
    bool IsEmpty() const { return prizes.empty() && crates.empty(); }
};

Payout Pay(UserData& user);  // all at once, and saves

}  // namespace Game::ReservedPrizes
