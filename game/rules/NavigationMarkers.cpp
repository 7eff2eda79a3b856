#include "game/rules/NavigationMarkers.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::NavigationMarkers {

namespace {

// Each step belongs to the first car that has raced enough for it.
bool IsTourRewardReady(const ProfileData& profile, const CarRacingRewardsConfig& reward) {
    auto car = First(profile.SeriesCarRewards,
                     [&](const SeriesCarRewardData& one) { return one.FinishCounter >= reward.racingPointsMin; });
    return car && std::ranges::find(car->ClaimedRewards, reward.index) == car->ClaimedRewards.end();
}

}  // namespace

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
    return std::ranges::any_of(GlobalData::Configurations->CarRacingRewards,
                               [&](auto& reward) { return IsTourRewardReady(profile, *reward); });
}

}  // namespace Game::NavigationMarkers
