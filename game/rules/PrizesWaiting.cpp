#include "game/rules/PrizesWaiting.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/rules/AchievementRules.h"
#include "game/rules/CarTasks.h"
#include "game/rules/ContractRules.h"
#include "game/rules/CrateQuests.h"

namespace Game::PrizesWaiting {

bool OfAchievements() {
    return std::ranges::any_of(GlobalData::Configurations->Achievements, [](auto& tier) {
        auto item = AchievementRules::GetItem(tier->id);
        return item && AchievementRules::IsCurrentTier(*tier, *item) &&
               AchievementRules::GetProgress(*tier, *item) >= 1;
    });
}

bool OfQuests() { return CrateQuests::GetCrownCrateProgress().claimable > 0; }

bool OfContracts() {
    return std::ranges::any_of(GlobalData::Configurations->Contracts, [](auto& config) {
        auto contract = ContractRules::GetRunning(*config);
        return contract && ContractRules::GetTimeLeft(*config, *contract) <= TimeSpan();
    });
}

bool OfSlots() {
    return std::ranges::any_of(Profile().TimeSlotsTasks, [](auto& task) {
        return !task->IsConsumed && CarTasks::GetState(*task) == CarTasks::State::Done;
    });
}

}  // namespace Game::PrizesWaiting
