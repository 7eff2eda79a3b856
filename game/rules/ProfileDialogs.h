#pragma once

#include <functional>
#include <string>

#include "engine/core/Task.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ResourceItem.h"

namespace Game {

// What the rules ask the screen for. They know no widget: the UI fills these in when it starts. Without it nothing is
// shown and the rules go on.
struct ProfileDialogs {
    // Granted already; the reason is a text for the player, or none.
    std::function<void(List<ResourceItem> prizes, std::string reason)> ShowRewards;
    std::function<void(std::string resource, int need)> ShowShortfall;  // what is missing for a price
    std::function<void(Ptr<LeagueCratesConfig> crate, List<ResourceItem> prizes)> ShowCrate;  // granted already
    std::function<Task<>(std::string carId)> ClaimCar;  // leaves for the screen that hands a car over
    std::function<Task<>(List<ResourceItem> prizes, int oldLevel, int newLevel, int oldXp)>
        ShowLevelUp;  // until closed
};
extern ProfileDialogs Dialogs;

}  // namespace Game
