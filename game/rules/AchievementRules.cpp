#include "game/rules/AchievementRules.h"

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::AchievementRules {

Ptr<AchievementItem> GetItem(const std::string& id) {
    return First(Profile().Achievements, [&](auto& item) { return item.Id == id; });
}

float GetProgress(const AchievementsConfig& tier, const AchievementItem& item) {
    return Clamp01(item.Progress / tier.counterMax);
}

bool IsCurrentTier(const AchievementsConfig& tier, const AchievementItem& item) {
    return tier.id == item.Id && tier.index == item.PrizesReceived + 1;
}

bool Claim(const AchievementsConfig& tier, AchievementItem& item) {
    if (!IsCurrentTier(tier, item) || GetProgress(tier, item) < 1) return false;
    List<ResourceItem> prizes = ConfigurationsUtils::ParseResources(tier.prize);
    ++item.PrizesReceived;
    UserProfileExtensions::AddResources(User(), prizes);
    UserProfileExtensions::TellGoldReceived(prizes, "achievement");
    SaveGame();
    return true;
}

}  // namespace Game::AchievementRules
