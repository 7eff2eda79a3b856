#pragma once

#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"

// An achievement counts all that the player does. It has tiers, each with a higher target and its own prize, that are
// claimed one after the other.
namespace Game::AchievementRules {

Ptr<AchievementItem> GetItem(const std::string& id);                              // the player's record
float GetProgress(const AchievementsConfig& tier, const AchievementItem& item);   // 0 to 1
bool IsCurrentTier(const AchievementsConfig& tier, const AchievementItem& item);  // the next one to claim
bool Claim(const AchievementsConfig& tier, AchievementItem& item);  // pays the prizes; false when it can't be claimed

}  // namespace Game::AchievementRules
