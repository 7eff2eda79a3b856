#include "game/data/ProfileProgress.h"

namespace Game {

FIELDS(SocialAccountsData, GPGsId, GPGsNickname, FacebookId, FacebookNickname, AppleStoreId, AppleStoreNickname)
FIELDS(AchievementItem, Id, Progress, PrizesReceived)
FIELDS(ContractData, contractId, StartedTime, LastUpdateTime, carIds, sum)
FIELDS(CrateQuestData, Id, Progress, IsTimeQuest, TimeToDo, Started)
FIELDS(CrateQuestStateData, Quests, QuestsLastFinished, QuestNextIndex, Progress, VisitGameCollectedTimes,
       VisitGameLastTimeCollected)
FIELDS(MissionSponsoredData, id, option, raceType, action, progress, maxProgress, Started, duration)
FIELDS(TimeTasksData, ResourceId, RequiredCog, Reward, Updated, Cars, IsConsumed)
FIELDS(TimeSlotsTasksData, Id, Updated, Cars, IsConsumed)

}  // namespace Game
