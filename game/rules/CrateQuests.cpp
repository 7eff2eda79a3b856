#include "game/rules/CrateQuests.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UpgradeRules.h"

namespace Game::CrateQuests {

using ConfigurationsExtensions::GetConstantInt;
using GameDateTime::UtcNow;
namespace Names = EventTypeConstants;

namespace {

CrateQuestStateData& State() { return Profile().CrateQuest; }
TimeSpan Interval() { return TimeSpan::FromHours(GetConstantInt("quest_add_interval_h")); }

void Open(const char* crateType, const std::function<void()>& mark) {
    if (Goods(CratesUtils::GetLeagueCrate(crateType)).Give(mark)) EventManager::DispatchEvent(Names::QUESTS_UPDATED);
}

}  // namespace

Ptr<QuestsConfig> GetConfig(const CrateQuestData& quest) {
    return First(GlobalData::Configurations->Quests, [&](auto& config) { return config.id == quest.Id; });
}

bool IsDone(const CrateQuestData& quest) {
    auto config = GetConfig(quest);
    return config && quest.Progress >= static_cast<float>(config->counterMax);
}

bool IsHopeless(const CrateQuestData& quest) {
    auto config = GetConfig(quest);
    if (!config || config->action != "upgrade" || IsDone(quest)) return false;
    return std::ranges::none_of(GlobalData::Configurations->CarUpgradeCards, [&](auto& kind) {
        auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(kind->id, 1));
        bool isMeant = config->subject == "brand:" + kind->brand ||
                       (resource && config->subject == resource->type + ":" + resource->rarity);
        auto card = UpgradeRules::GetCard(kind->id);
        return isMeant && (!card || card->Level <= kind->cardsPerLevel.Count());
    });
}

TimeSpan GetTimeLeft(const CrateQuestData& quest) { return quest.Started + quest.TimeToDo - UtcNow(); }
TimeSpan GetNextQuestTimer() { return State().QuestsLastFinished + Interval() - UtcNow(); }
bool IsListFull() { return State().Quests.Count() >= GetConstantInt("quest_counter_max"); }

bool IsListOutdated() {
    auto timed = First(State().Quests, [](auto& quest) { return quest.IsTimeQuest; });
    return (timed && GetTimeLeft(*timed) < TimeSpan()) || (!IsListFull() && GetNextQuestTimer() < TimeSpan());
}

void ReceivePrize(const Ptr<CrateQuestData>& quest) {
    if (!IsDone(*quest)) return;
    auto mark = [done = quest] {
        if (IsListFull()) State().QuestsLastFinished = UtcNow();  // the next one is due an interval from now
        std::erase(State().Quests, done);
        ++State().Progress;
    };
    if (!CratesUtils::GenerateCratePrizeAndShowDialog(GetConfig(*quest)->prize, *LeagueUtils::GetCurrentLeague(), mark))
        return;
    EventManager::DispatchEvent(Names::QUESTS_UPDATED);
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::DailyTaskReward));
}

void ChooseCarFor(const QuestsConfig& quest) {
    if (quest.action == "collect" || quest.action == "open" || !quest.subject.starts_with("car:")) return;
    std::string kind = quest.subject.substr(quest.subject.find(':') + 1);
    for (const auto& car : CarContextManager::Instance()->cars) {
        if (!car->GetCarData()) continue;
        if (car->Source->carClass != kind && Blueprints::RarityOf(car->Source->blueprintId) != kind) continue;
        return ClaimRules::ChooseForNow(car->Source->id);
    }
}

// ------------------------------------------------------------------------------------------------------------ presents

TimeSpan GetNextPresentTimer() { return State().VisitGameLastTimeCollected + Interval() - UtcNow(); }

bool IsPresentWaiting() {
    return State().VisitGameCollectedTimes < CrateQuestStateData::PRESENTS_IN_DAY && GetNextPresentTimer() < TimeSpan();
}

void ClaimPresent() {
    if (!IsPresentWaiting()) return;
    Open(LeagueCrateTypeConstants::DAILY, [] {
        ++State().Progress;
        ++State().VisitGameCollectedTimes;
        State().VisitGameLastTimeCollected = UtcNow();
    });
}

// ----------------------------------------------------------------------------------------------------- the main crate

bool CanClaimMainCrate() { return State().Progress >= CrateQuestStateData::MAIN_CRATE_PROGRESS; }

void ClaimMainCrate() {
    if (!CanClaimMainCrate()) return;
    Open(LeagueCrateTypeConstants::MAGIC, [] { State().Progress = 0; });
}

void RefreshDebug() {
    State().Quests.clear();
    State().VisitGameCollectedTimes = 0;
    State().VisitGameLastTimeCollected = State().QuestsLastFinished = UtcNow() - TimeSpan::FromDays(2);
    EventManager::DispatchEvent(Names::QUESTS_UPDATED);
}

}  // namespace Game::CrateQuests
