#include "game/economy/CrateSlotsUtils.h"

#include "game/data/Configurations.h"

namespace Game::CrateSlotsUtils {

int GetFirstFreeIndex(const ProfileData& profile) {
    for (int index = 0; index < Slots; ++index)
        if (!First(profile.CrateSlots, [&](auto& slot) { return slot.slotIndex == index; })) return index;
    return -1;
}

}  // namespace Game::CrateSlotsUtils
