#pragma once

#include "game/data/ConfigProgression.h"
#include "game/data/UserData.h"

// Each kind of race has a mission with a prize. One whose time is over gives way to another, unless it is done and its
// prize still waits.
namespace Game::SponsoredMissions {

void Refresh(ProfileData& profile);
Ptr<MissionSponsoredConfig> ConfigOf(const MissionSponsoredData& mission);  // none when the game no longer has it
ResourceItem PrizeOf(const MissionSponsoredData& mission);
bool IsDone(const MissionSponsoredData& mission);
TimeSpan TimeLeft(const MissionSponsoredData& mission);  // never below zero
void Claim(UserData& user, MissionSponsoredData& mission);

}  // namespace Game::SponsoredMissions
