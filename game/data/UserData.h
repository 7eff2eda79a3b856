#pragma once

#include <array>
#include <map>
#include <string>

#include "game/data/ProfileData.h"

namespace Game {

// The live profile: what is saved, and state that lasts for the run.
struct UserData {
    Ptr<ProfileData> UserProfileData = New<ProfileData>();
    List<Ptr<CarData>> Cars;

    // Looks already given to members of the coming race, so that rivals differ.
    List<std::string> rivalCarColors;
    List<CarUtils::WheelsColorType> rivalWheelColors;
    List<std::string> rivalAvatars;

    std::map<std::string, int> watchedCogs;  // by model: the ratings up to which cars were given tuning points

    bool CrateBlueprintAdsShowed = false;
    bool CratePartAdsShowed = false;
    int ArenaRating = 0;
    bool RetryCurrentRace = false;  // the last race starts once more as soon as the hub is there

    // Leaderboard entries to upload.
    bool UpdateExpRank = false;
    bool UpdateLeaguePRank = false;
    bool UpdateCarCogRank = false;
    bool UpdateGarageCogRank = false;
    bool UpdateChampPointsRank = false;
    bool UpdateEndedSeason = true;  // what the profile keeps of it
};

// Content of the save file. A loaded one is usable only when it holds both.
struct UserSaveData {
    Ptr<ProfileData> UserProfileData;
    Ptr<List<Ptr<CarData>>> Cars;
    bool AreSpokesSecond = false;  // of the paints of a rim; first in older saves
    TYPE(UserSaveData)
};

// Where a purchase came from, for the analytics.
namespace ResourceTelemetryOrigin {
inline constexpr const char* subscription = "subscription";
inline constexpr const char* bankitem_best = "bankitem_best";
inline constexpr const char* regular1 = "bankitem_regular1";
inline constexpr const char* regular2 = "bankitem_regular2";
inline constexpr const char* regular3 = "bankitem_regular3";
inline constexpr const char* onetime1 = "bankitem_onetime1";
inline constexpr const char* onetime2 = "bankitem_onetime2";
inline constexpr const char* onetime3 = "bankitem_onetime3";
inline constexpr const char* key_normal_pack25 = "key_normal_pack25";
inline constexpr const char* key_normal_pack55 = "key_normal_pack55";
inline constexpr const char* key_normal_pack125 = "key_normal_pack125";
inline constexpr const char* key_special_pack5 = "key_special_pack5";
inline constexpr const char* key_special_pack12 = "key_special_pack12";
inline constexpr const char* key_special_pack25 = "key_special_pack25";
inline constexpr const char* key_exclusive_pack5 = "key_exclusive_pack5";
inline constexpr const char* key_exclusive_pack12 = "key_exclusive_pack12";
inline constexpr const char* key_exclusive_pack25 = "key_exclusive_pack25";
inline constexpr std::array gold = {subscription, bankitem_best, regular1, regular2,
                                    regular3,     onetime1,      onetime2, onetime3};
}  // namespace ResourceTelemetryOrigin

}  // namespace Game
