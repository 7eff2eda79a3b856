#pragma once

#include "game/data/UserData.h"
#include "game/rules/Purse.h"

// What races have won waits in the profile until the hub hands it out.
namespace Game::ReservedPrizes {

struct Payout {
    List<ResourceItem> prizes;
    List<Ptr<CrateSlotData>> crates;
    List<std::string> cratesWithoutPlace;  // they go on waiting, until the player makes room or gives them up
    Purse::NewLevel level;
    bool IsEmpty() const { return prizes.empty() && crates.empty(); }
};

void Add(ProfileData& profile, const List<ResourceItem>& prizes);  // to those that still wait
Payout Pay(UserData& user);                                        // all at once, and saves
// Gives the active car what it learned in its races: before another one becomes the active car.
void PayCar(const UserData& user);
Ptr<CrateSlotData> PlaceCrate(const std::string& id);  // none when all places are taken
void ForgetCrate(const std::string& id);               // one that waited for a place and was given up
bool PlaceWaiting(const std::string& id);              // false while all places are taken

}  // namespace Game::ReservedPrizes
