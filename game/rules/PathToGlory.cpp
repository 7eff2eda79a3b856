#include "game/rules/PathToGlory.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"

namespace Game::PathToGlory {

static const List<Ptr<PathToGloryConfig>>& Path() { return GlobalData::Configurations->PathToGlory; }
static List<int>& Claimed() { return Profile().PathToGloryClaimed; }

int Next(int rating) {
    auto next = std::ranges::find_if(Path(), [=](auto& step) { return step->points > rating; });
    return std::min(static_cast<int>(next - Path().begin()), Path().Count() - 1);
}

int NextPrize(int rating) {
    int next = std::max(Next(rating), 0);  // there may be no path
    while (IsClaimed(next)) ++next;
    return next;
}

static float GetProgress(int before, int index, int rating) {
    int from = before >= 0 ? Path()[before]->points : 0;
    return InverseLerp(static_cast<float>(from), static_cast<float>(Path()[index]->points), static_cast<float>(rating));
}
float GetProgress(int index, int rating) { return GetProgress(index - 1, index, rating); }
float GetPrizeProgress(int rating) { return GetProgress(Next(rating) - 1, NextPrize(rating), rating); }

bool IsClaimed(int index) { return std::ranges::count(Claimed(), index) > 0; }

bool CanClaim(int index) {
    return index >= 0 && index < Path().Count() && LeagueUtils::Rating() >= Path()[index]->points && !IsClaimed(index);
}

int CountWaiting(int rating) {
    int count = 0;
    for (int i = 0; i < Next(rating); ++i) count += !IsClaimed(i);
    return count;
}

bool Claim(int index) {
    if (!CanClaim(index)) return false;
    const PathToGloryConfig& step = *Path()[index];
    auto mark = [=] { Claimed().push_back(index); };
    if (!GenerateCratePrizeAndShowDialog(step.prize, *LeagueUtils::GetCurrentLeague(), mark)) return false;
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_RATING_UPDATED);
    EventManager::DispatchEvent(
        LogAppBasicEvent(LogAppEventType::ClaimPathToGlory, {{"rating", std::to_string(step.points)}}));
    return true;
}

}  // namespace Game::PathToGlory
