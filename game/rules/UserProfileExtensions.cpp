#include "game/rules/UserProfileExtensions.h"

#include <algorithm>
#include <limits>

#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/Tournaments.h"

namespace Game::UserProfileExtensions {

static void Store(ProfileData& profile, const std::string& id, int64_t amount) {
    int previous = profile.GetResource(id);
    int current = static_cast<int>(std::clamp<int64_t>(amount, 0, std::numeric_limits<int>::max()));
    profile.Resources[id] = current;
    if (previous != current) EventManager::DispatchEvent(ProfileResourcesChangedEvent(id, previous, current));
}

static void Add(ProfileData& profile, const std::string& id, int64_t amount) {
    Store(profile, id, profile.GetResource(id) + amount);
}

int GetResource(const UserData& user, const std::string& id) { return user.UserProfileData->GetResource(id); }
void AddResource(ProfileData& profile, const std::string& id, int amount) { Add(profile, id, amount); }
void AddResource(UserData& user, const std::string& id, int amount) { Add(*user.UserProfileData, id, amount); }
void AddResource(UserData& user, const ResourceItem& item) { AddResource(user, item.Id, item.Amount); }
void AddResources(UserData& user, const List<ResourceItem>& items) {
    for (const ResourceItem& item : items) AddResource(user, item);
}
void RemoveResource(UserData& user, const std::string& id, int amount) {
    Add(*user.UserProfileData, id, -int64_t{amount});
}
void RemoveResources(UserData& user, const List<ResourceItem>& items, int pack) {
    for (const ResourceItem& item : items) Add(*user.UserProfileData, item.Id, -int64_t{item.Amount} * pack);
}
void SetResource(ProfileData& profile, const std::string& id, int amount) { Store(profile, id, amount); }

bool IsEnoughResources(const UserData& user, const ResourceItem& item, int pack) {
    return GetResource(user, item.Id) >= int64_t{pack} * item.Amount;
}
bool IsEnoughResources(const UserData& user, const List<ResourceItem>& items, int pack) {
    return std::ranges::all_of(items, [&](auto& item) { return IsEnoughResources(user, item, pack); });
}

int GetRechargableResourceMax(const std::string& id) {
    auto recharge = ConfigurationsExtensions::GetRecharge(id);
    return recharge ? recharge->maxAmount : 0;
}

int GetRaceUnlockLevel(RaceOrigin origin) {
    return ConfigurationsExtensions::GetConstantInt(RaceKinds::Of(origin).unlockLevel);
}
int GetRaceUnlockRating(RaceOrigin origin) {
    return ConfigurationsExtensions::GetConstantInt(RaceKinds::Of(origin).unlockRating, 0);
}
bool IsRaceUnlocked(const UserData& user, RaceOrigin origin) {
    return GetResource(user, ResourceIdConstants::LEAGUE_RATING_POINTS) >= GetRaceUnlockRating(origin);
}
// His points may have fallen since he chose, and what the profile names may come from an older game.
RaceOrigin GetChosenRace(const UserData& user) {
    for (RaceOrigin kind : RaceKinds::Where(&RaceKind::isHubChoice))
        if (ConvertUtils::ConvertToString(kind) == user.UserProfileData->LastRaceOrigin && IsRaceUnlocked(user, kind))
            return kind;
    return RaceKinds::First;
}

Ptr<CarData> GetCar(const UserData& user, const std::string& model) {
    return First(user.Cars, [&](auto& car) { return car.Model == model; });
}
Ptr<CarData> GetActiveCar(const UserData& user) { return GetCar(user, user.UserProfileData->ActiveCarModel); }

bool IsSubscriptionActive(const UserData& user) {
    TimeSpan since = GameDateTime::UtcNow() - user.UserProfileData->Bank.SubscriptionActivated;
    return since < TimeSpan{BankConfig::SUBSCRIPTION_DAYS * TimeSpan::PerDay};
}

void CheckCarsPassiveReward(const UserData& user) {
    ProfileData& profile = *user.UserProfileData;
    if (std::exchange(profile.PassiveCarRewardTimerInitialized, true)) return;
    profile.PassiveCarRewardTimer = GameDateTime::UtcNow();
    SaveGame();
}

bool CheckCanStartOpeningCrateSlot(const ProfileData& profile) {
    return !First(profile.CrateSlots, [](auto& slot) { return slot.IsProcess; });
}

Ptr<TournamentData> GetCurrentTournamentData(ProfileData& profile, std::string id, int deltaDays) {
    if (id.empty()) id = profile.CurrentTournamentID;
    Ptr<TournamentData> data = First(profile.SeriesTournaments, [&](auto& entry) { return entry.TournamentID == id; });
    // At the turn of a year the tournaments of two days ago are those of today, too: their runs belong to today.
    if (data && (deltaDays == 0 || (deltaDays < 0 && !Tournaments::IsOfToday(*data)))) return data;
    data = New<TournamentData>();
    data->TournamentID = id;
    if (deltaDays == 0) {
        profile.SeriesTournaments.push_back(data);
        SaveGame();
    }
    return data;
}

}  // namespace Game::UserProfileExtensions
