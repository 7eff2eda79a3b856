#include "game/rules/NavigationMarkers.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/Extensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::NavigationMarkers {

bool IsMarketWaiting(const UserData& user) {
    for (const char* crate : {"crate_blueprint_free", "crate_part_free"})
        if (UserProfileExtensions::GetResource(user, crate) > 0) return true;
    auto isFree = [](auto& item) { return !item->IsSold && item->PriceFinal() == 0; };
    return std::ranges::any_of(user.UserProfileData->LeagueMarket.Items, isFree) || MarketOffers::IsFreeCrateDue() ||
           MarketOffers::CanClaimSubscriptionReward();
}

bool IsKindNew(const UserData& user, RaceOrigin kind) {
    return kind != RaceKinds::First && UserProfileExtensions::IsRaceUnlocked(user, kind) &&
           !Extensions::Contains(user.UserProfileData->ShownRaceOrigin, ConvertUtils::ConvertToString(kind));
}

bool IsFlagWaiting(const ProfileData& profile) {
    auto first = First(GlobalData::Configurations->Avatars,
                       [](const AvatarConfig& avatar) { return avatar.group == AvatarConfig::FLAG_GROUP; });
    return first && profile.Flag == first->name;
}

int CountCardsToRaise(const ProfileData& profile) {
    auto isMarked = [](auto& card) {
        auto config = DataModelUtils::GetConfig(*card);
        return config && card->Level < config->cardsPerLevel.Count() &&
               !DataModelUtils::IsReadyToUpgrade(*card).isNeedCards;
    };
    return static_cast<int>(std::ranges::count_if(profile.CarUpgradeCards, isMarked));
}

int CountMissionsDone(const ProfileData& profile) {
    return static_cast<int>(std::ranges::count_if(profile.MissionsSponsored,
                                                  [](auto& mission) { return SponsoredMissions::IsDone(*mission); }));
}

}  // namespace Game::NavigationMarkers
