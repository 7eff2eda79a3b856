#pragma once

#include "game/data/UserData.h"

// What waits for the player behind the tabs of the menu.
namespace Game::NavigationMarkers {

bool IsMarketWaiting(const UserData& user);      // a free crate, or today's reward of the VIP status
bool IsRaceWaiting(const ProfileData& profile);  // wins left in a series, or a tour reward to claim

}  // namespace Game::NavigationMarkers
