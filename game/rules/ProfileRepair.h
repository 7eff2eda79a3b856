#pragma once

#include "game/data/UserData.h"

namespace Game {

// A configuration may drop or shorten what a profile refers to. Every rating and the hub would then fail, at each start
// anew.
namespace ProfileRepair {

// Repairs a loaded profile and brings those of older clients up to date.
void Validate(UserData& user);

// Each of these mends one thing and tells whether it changed anything.
bool Cards(UserData& user);  // after the cars that are gone: only those that are left have tables to fit
bool Crates(ProfileData& profile);
bool Missions(ProfileData& profile);
// Quests and contracts: one that nobody knows would hold its place or its cars for ever.
bool Tasks(ProfileData& profile);
bool Offers(ProfileData& profile);   // of the market and of duels: made anew when one can't be shown
bool Amounts(ProfileData& profile);  // none below zero
bool Resources(ProfileData& profile);
bool Flag(ProfileData& profile);
bool StarterPack(ProfileData& profile);
bool ActiveCar(UserData& user);
bool Migrate(ProfileData& profile);           // from an older client
bool CountNewCarsAnew(ProfileData& profile);  // each day

}  // namespace ProfileRepair

}  // namespace Game
