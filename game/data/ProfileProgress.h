#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Type.h"

// What the profile keeps about quests, achievements, contracts, missions and time tasks.
namespace Game {

using namespace Engine;

struct SocialAccountsData {
    std::string GPGsId;
    std::string GPGsNickname;
    std::string FacebookId;
    std::string FacebookNickname;
    std::string AppleStoreId;
    std::string AppleStoreNickname;
    TYPE(SocialAccountsData)
};

struct AchievementItem {
    std::string Id;
    float Progress = 0;
    int PrizesReceived = 0;  // prize steps claimed
    TYPE(AchievementItem)
};

struct ContractData {
    int contractId = 0;
    DateTime StartedTime;
    DateTime LastUpdateTime;
    List<std::string> carIds;  // cars sent
    int sum = 0;               // accumulated reward
    TYPE(ContractData)
};

struct CrateQuestData {
    int Id = 0;
    float Progress = 0;
    bool IsTimeQuest = false;
    TimeSpan TimeToDo;
    DateTime Started;
    TYPE(CrateQuestData)
};

struct CrateQuestStateData {
    static constexpr int MAIN_CRATE_PROGRESS = 10;
    static constexpr int PRESENTS_IN_DAY = 3;
    List<Ptr<CrateQuestData>> Quests;
    DateTime QuestsLastFinished;  // from here on the next quest is due
    int QuestNextIndex = 1;       // id of the next quest to add
    int Progress = 0;             // prizes and presents taken since the last main crate
    int VisitGameCollectedTimes = 0;
    DateTime VisitGameLastTimeCollected;
    TYPE(CrateQuestStateData)
};

struct MissionSponsoredData {
    std::string id;
    int option = 0;
    std::string raceType;  // of MissionSponsoredType
    std::string action;    // of MissionSponsoredAction
    float progress = 0;
    float maxProgress = 0;
    DateTime Started;
    int duration = 0;
    TYPE(MissionSponsoredData)
};

namespace MissionSponsoredType {
inline constexpr const char* CROWD_RACE = "race";
inline constexpr const char* GHOST_RUN = "ghostrun";
inline constexpr const char* TIMES_TRIAL = "timestrial";
inline constexpr const char* DRAG = "drag";
inline constexpr const char* DRAG_N_RACE = "dragnrace";
}  // namespace MissionSponsoredType
namespace MissionSponsoredAction {
inline constexpr const char* FINISH = "finish";
inline constexpr const char* DRIFT = "drift";
inline constexpr const char* NITRO = "nitro";
inline constexpr const char* NO_COLLISION = "no_collision";
inline constexpr const char* WIN = "win";
inline constexpr const char* WIN_IN_A_ROW = "win_in_a_row";
}  // namespace MissionSponsoredAction

struct TimeTasksData {
    std::string ResourceId;
    int RequiredCog = 0;
    int Reward = 0;
    DateTime Updated;
    List<std::string> Cars;
    bool IsConsumed = false;
    TYPE(TimeTasksData)
};

struct TimeSlotsTasksData {
    std::string Id;
    DateTime Updated;
    List<std::string> Cars;
    bool IsConsumed = false;
    TYPE(TimeSlotsTasksData)
};

}  // namespace Game
