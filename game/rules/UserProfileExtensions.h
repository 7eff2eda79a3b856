#pragma once

#include <string>

#include "engine/core/Task.h"
#include "game/data/UserData.h"
#include "game/rules/RaceOrigin.h"

// The operations on the player's profile. What changes it raises SAVE_GAME; an amount that really changed is told as
// ProfileResourcesChangedEvent.
namespace Game::UserProfileExtensions {

// Resources. Amounts stay within 0 and the largest int.
int GetResource(const UserData& user, const std::string& id);
void AddResource(ProfileData& profile, const std::string& id, int amount);
void AddResource(UserData& user, const std::string& id, int amount);
void AddResource(UserData& user, const ResourceItem& item);
void AddResources(UserData& user, const List<ResourceItem>& items);
void RemoveResource(UserData& user, const std::string& id, int amount);
void RemoveResources(UserData& user, const List<ResourceItem>& items, int pack = 1);
void SetResource(ProfileData& profile, const std::string& id, int amount);
bool IsEnoughResources(const UserData& user, const ResourceItem& item, int pack = 1);
bool IsEnoughResources(const UserData& user, const List<ResourceItem>& items, int pack = 1);
int GetRechargableResourceMax(const std::string& id);  // 0 when it doesn't recharge

// Tells the analytics of the gold among them, and what it was for.
void TellGoldReceived(const List<ResourceItem>& prizes, const char* origin);

// Kinds of race open up with the player's level and league points.
int GetRaceUnlockLevel(RaceOrigin origin);
int GetRaceUnlockRating(RaceOrigin origin);
bool IsRaceUnlocked(const UserData& user, RaceOrigin origin);  // by league points
// What the hub's button starts: the kind that he has chosen, and the first one while that is locked.
RaceOrigin GetChosenRace(const UserData& user);

Ptr<CarData> GetCar(const UserData& user, const std::string& model);  // his own; none while he has none
Ptr<CarData> GetActiveCar(const UserData& user);                      // none while no car has that model
bool IsSubscriptionActive(const UserData& user);                      // the VIP status
void CheckCarsPassiveReward(const UserData& user);
bool CheckCanStartOpeningCrateSlot(const ProfileData& profile);  // one crate opens at a time
// The player's record of a tournament; an empty id means the current one. For another day of the rotation it is a
// fresh one that isn't kept.
Ptr<TournamentData> GetCurrentTournamentData(ProfileData& profile, std::string id, int deltaDays);

// Quests of the crown crate. Subject parts are joined with ":".
void UpdateQuestDeltaProgress(ProfileData& profile, const std::string& action, const List<std::string>& subject,
                              float delta);

void UpdateAchievementsDeltaProgress(ProfileData& profile, const std::string& id, float deltaProgress);
void UpdateAchievementsFinalProgress(ProfileData& profile, const std::string& id, float progress);

// The rewards of the levels passed, the highest first.
List<ResourceItem> GetPrizesOnNewLevel(int newUserLevel, int oldUserLevel, bool addResToPlayer);

bool CheckCode(UserData& user, const std::string& code);  // promo codes; true when its prizes were paid
DateTime ParseCodeDate(const std::string& date);          // day-month-year; without one it is valid for ever

// Sponsored missions: one for each kind of race.
const char* GetMissionType(RaceOrigin origin);  // a MissionSponsoredType, or "" for a kind without missions
Ptr<MissionSponsoredData> GetMissionSponsoredData(const ProfileData& profile, RaceOrigin origin);
void UpdateMissionSponsoredDeltaProgress(const ProfileData& profile, RaceOrigin origin, bool raceResult,
                                         const std::string& action, float delta);

}  // namespace Game::UserProfileExtensions
