#pragma once

#include "game/data/ProfileData.h"

// Crates won in races wait in a few places of the hub.
namespace Game::CrateSlotsUtils {

inline constexpr int Slots = 4;
int GetFirstFreeIndex(const ProfileData& profile);  // -1 when all are taken

}  // namespace Game::CrateSlotsUtils
