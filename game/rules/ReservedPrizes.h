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

void Add(ProfileData& profile, const List<ResourceItem>& prizes);  // to those that still wait
Payout Pay(UserData& user);                                        // all at once, and saves
// Gives the active car what it learned in its races: before another one becomes the active car.
void PayCar(const UserData& user);
Ptr<CrateSlotData> PlaceCrate(const std::string& id);  // none when all places are taken

}  // namespace Game::ReservedPrizes
