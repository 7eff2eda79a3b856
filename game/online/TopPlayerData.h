#pragma once

#include "engine/core/DateTime.h"
#include "game/data/CarData.h"
#include "game/data/ProfileProgress.h"
#include "game/rules/CarDataExtensions.h"

// What a leaderboard entry tells about its player, as JSON: the light text shows in every row, the heavy one is
// fetched when somebody looks at the car.
namespace Game {

struct SeasonDefaultTopLightData {
    Ptr<SocialAccountsData> sn_account = New<SocialAccountsData>();
    std::string flag;
    std::string nickname;
    int experience = 0;                                                      // of the player
    Ptr<CarDataBestShortInfo> car_short_info = New<CarDataBestShortInfo>();  // the best car
    TYPE(SeasonDefaultTopLightData)
};

struct SeasonDefaultTopHeavyData {
    Ptr<CarData> car_data;
    DateTime created;               // the profile; never: not told
    List<Ptr<CarCardData>> ucards;  // in that car
    TYPE(SeasonDefaultTopHeavyData)
};

// The same for a championship's entry; the car is that of the run.
struct ChampionshipDailyTopLightData : SeasonDefaultTopLightData {
    TYPE(ChampionshipDailyTopLightData)
    using TypeBase = SeasonDefaultTopLightData;
};
struct ChampionshipDailyTopHeavyData {
    Ptr<CarData> car_data;
    List<Ptr<CarCardData>> ucards;
    TYPE(ChampionshipDailyTopHeavyData)
};

// A form of the protocol that no board uses yet.
struct ChampionshipSeasonTopLightData {
    Ptr<SocialAccountsData> sn_account = New<SocialAccountsData>();
    std::string flag;
    std::string nickname;
    TYPE(ChampionshipSeasonTopLightData)
};

}  // namespace Game
