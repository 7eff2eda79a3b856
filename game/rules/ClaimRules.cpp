#include "game/rules/ClaimRules.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/Purse.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

namespace {

Ptr<CarData> Add(UserData& user, const CarConfig& config) {
    Ptr<CarData> car = CarBuilding::ToCarData(config);
    car->Nickname = user.UserProfileData->Nickname;
    CarDataExtensions::FixNickname(*car);
    user.Cars.push_back(car);
    return car;
}

}  // namespace

Ptr<CarData> ClaimRules::Claim(const std::string& model) {
    UserData& user = User();
    ProfileData& profile = *user.UserProfileData;
    const CarConfig& config = *GlobalData::Configurations->Cars_dic.at(model);
    Ptr<CarData> car = UserProfileExtensions::GetCar(user, model);
    int price = config.blueprintsPerStar[(car ? car->Stars : config.starsDefault) - 1];
    bool isFirst = !First(user.Cars, [](auto& owned) { return owned.IsActive; });
    bool isPaid = isFirst || UserProfileExtensions::GetResource(user, config.blueprintId) >= price;
    if (!isPaid || (car && car->IsActive)) return nullptr;
    if (!car) car = Add(user, config);
    car->IsActive = true;
    CarDataExtensions::Validate(car);
    user.UpdateCarCogRank = user.UpdateGarageCogRank = true;
    ReservedPrizes::PayCar(user);
    profile.ActiveCarModel = model;
    UserProfileExtensions::RemoveResource(user, config.blueprintId, price);
    auto active = std::ranges::count_if(user.Cars, [](auto& owned) { return owned->IsActive; });
    UserProfileExtensions::UpdateAchievementsFinalProgress(profile, "cars", static_cast<float>(active));
    if (user.Cars.Count() == 1)
        SeriesUtils::ResetAll();  // the player begins
    else
        SeriesUtils::ValidateCarPrizes();
    EventManager::DispatchEvent(ClaimCarEvent(car));
    SaveGame();
    return car;
}

// ------------------------------------------------------------------------------------------------------------- buying

bool ClaimRules::IsLeagueReached(const CarConfig& config) {
    Ptr<LeagueConfig> reached = LeagueUtils::GetCurrentLeague();
    return reached && reached->index >= config.leagueLock;
}

std::string ClaimRules::GetLeagueText(const CarConfig& config) {
    Ptr<LeagueConfig> league = LeagueUtils::GetLeagueByIndex(config.leagueLock);
    return LocalizationManager::Get("can_find_in_league") + " " +
           (league ? LocalizationManager::Get(league->name) : "");
}

ResourceItem ClaimRules::GetPrice(const CarConfig& config) { return Blueprints::GetPrice(config.blueprintId); }

bool ClaimRules::BuyBlueprints(const CarConfig& config) {
    int missing = config.blueprintsPerStar[config.starsDefault - 1] -
                  UserProfileExtensions::GetResource(User(), config.blueprintId);
    if (missing <= 0) return true;
    auto deliver = [&] { UserProfileExtensions::AddResource(User(), config.blueprintId, missing); };
    return Purse::Pay({GetPrice(config)}, deliver);
}

}  // namespace Game
