#include "game/rules/NavigationMarkers.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/RankRules.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::NavigationMarkers {

namespace {

bool IsPrizeReady(const ProfileData& profile, const AchievementsConfig& step) {
    auto item = First(profile.Achievements, [&](const AchievementItem& one) { return one.Id == step.id; });
    return item && step.index == item->PrizesReceived + 1 && item->Progress / step.counterMax >= 1;
}

bool IsOver(const TimeSlotsTasksData& task) {
    if (task.IsConsumed || task.Cars.empty() || task.Cars[0].empty()) return false;
    auto config = DataModelUtils::GetConfig(task);
    return config && task.Updated + TimeSpan::FromMinutes(config->time) < GameDateTime::UtcNow();
}

}  // namespace

bool IsMissionWaiting(const ProfileData& profile) {
    return std::ranges::any_of(GlobalData::Configurations->Achievements,
                               [&](auto& step) { return IsPrizeReady(profile, *step); }) ||
           std::ranges::any_of(profile.TimeSlotsTasks, [](auto& task) { return IsOver(*task); });
}

bool IsMarketWaiting(const UserData& user) {
    for (const char* crate : {"crate_blueprint_free", "crate_part_free"})
        if (UserProfileExtensions::GetResource(user, crate) > 0) return true;
    return MarketOffers::CanClaimSubscriptionReward();
}

bool IsRaceWaiting(const ProfileData& profile) {
    int wins = GlobalData::Configurations->SeriesBots.Count();
    for (SeriesProgressData ProfileData::*series :
         {&ProfileData::SeriesDriftRaces, &ProfileData::SeriesCrowdRaces, &ProfileData::SeriesDragRaces,
          &ProfileData::SeriesTimeRaces, &ProfileData::SeriesDonuts})
        if ((profile.*series).Wins < wins) return true;
    return RankRules::IsAnyWaiting();
}

int CountCardsToRaise(const ProfileData& profile) {
    return static_cast<int>(std::ranges::count_if(profile.CarUpgradeCards, [](auto& card) {
        return DataModelUtils::GetCardsNeed(*card) > 0 && !DataModelUtils::IsReadyToUpgrade(*card).isNeedCards;
    }));
}

int CountMissionsDone(const ProfileData& profile) {
    return static_cast<int>(std::ranges::count_if(
        profile.MissionsSponsored, [](auto& mission) { return SponsoredMissions::IsDone(*mission); }));
}

}  // namespace Game::NavigationMarkers
