#include "game/rules/CrateQuests.h"

#include <algorithm>
#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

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

Ptr<QuestsConfig> GetConfig(const CrateQuestData& quest) { return ConfigurationsExtensions::GetQuest(quest.Id); }

bool IsDone(const CrateQuestData& quest) {
    auto config = GetConfig(quest);
    return config && quest.Progress >= static_cast<float>(config->counterMax);
}

static bool IsMeant(const QuestsConfig& quest, const CarUpgradeCardsConfig& kind) {
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(kind.id, 1));
    return quest.subject == "brand:" + kind.brand ||
           (resource && quest.subject == resource->type + ":" + resource->rarity);
}

static bool CanRise(const CarUpgradeCardsConfig& kind) {
    auto card = CardUtils::GetCard(kind.id);
    return DataModelUtils::GetCardsNeed(card ? *card : CarCardDataBase{.Id = kind.id}) > 0;
}

bool IsHopeless(const CrateQuestData& quest) {
    auto config = GetConfig(quest);
    if (!config || config->action != "upgrade" || IsDone(quest)) return false;
    return std::ranges::none_of(GlobalData::Configurations->CarUpgradeCards,
                                [&](auto& kind) { return IsMeant(*config, *kind) && CanRise(*kind); });
}

TimeSpan GetTimeLeft(const CrateQuestData& quest) { return quest.Started + quest.TimeToDo - UtcNow(); }
TimeSpan GetNextQuestTimer() { return State().QuestsLastFinished + Interval() - UtcNow(); }
bool IsListFull() { return State().Quests.Count() >= GetConstantInt("quest_counter_max"); }

bool IsListOutdated() {
    auto timed = First(State().Quests, [](auto& quest) { return quest.IsTimeQuest; });
    return (timed && GetTimeLeft(*timed) < TimeSpan()) || (!IsListFull() && GetNextQuestTimer() < TimeSpan());
}

static bool EndTimeQuest(CrateQuestStateData& state, size_t max, DateTime now) {
    Ptr<CrateQuestData> quest = First(state.Quests, [](auto& entry) { return entry.IsTimeQuest; });
    if (!quest || quest->Started + quest->TimeToDo >= now) return false;
    if (state.Quests.size() >= max) state.QuestsLastFinished = now;
    std::erase(state.Quests, quest);
    return true;
}

void ValidateQuests(const UserData& user) {
    CrateQuestStateData& state = user.UserProfileData->CrateQuest;
    const auto& quests = GlobalData::Configurations->Quests;
    if (quests.empty()) return;
    DateTime now = UtcNow();
    TimeSpan interval = Interval();
    size_t max = std::max(GetConstantInt("quest_counter_max"), 0);
    int first = quests.front()->id, last = quests.back()->id;

    bool changed = EndTimeQuest(state, max, now);
    // One that can't be done any more would keep its place for ever, and copies of one that can't be done yet would
    // fill the list.
    auto isNeeded = [&](const CrateQuestData& quest) {
        return !First(state.Quests, [&](auto& other) { return other.Id == quest.Id; }) && !IsHopeless(quest);
    };
    for (auto& quest : std::exchange(state.Quests, {}))
        if (IsDone(*quest) || isNeeded(*quest))
            state.Quests.push_back(quest);
        else
            changed = true;
    if (state.QuestNextIndex < first || state.QuestNextIndex > last) state.QuestNextIndex = first;
    auto takeNext = [&]() -> Ptr<CrateQuestData> {
        for (int tried = first; tried <= last; ++tried) {
            auto quest = New<CrateQuestData>(CrateQuestData{.Id = state.QuestNextIndex});
            state.QuestNextIndex = state.QuestNextIndex < last ? state.QuestNextIndex + 1 : first;
            if (isNeeded(*quest)) return quest;
        }
        return {};
    };
    while (state.Quests.size() < max && now - state.QuestsLastFinished >= interval) {
        Ptr<CrateQuestData> next = takeNext();
        if (next) state.Quests.push_back(next);
        state.QuestsLastFinished = next ? state.QuestsLastFinished + interval : now;
        changed = true;
    }
    if (changed) SaveGame();
}

void ReceivePrize(const Ptr<CrateQuestData>& quest) {
    if (!IsDone(*quest)) return;
    auto mark = [done = quest] {
        if (IsListFull()) State().QuestsLastFinished = UtcNow();  // the next one is due an interval from now
        std::erase(State().Quests, done);
        ++State().Progress;
    };
    if (!GenerateCratePrizeAndShowDialog(GetConfig(*quest)->prize, *LeagueUtils::GetCurrentLeague(), mark)) return;
    EventManager::DispatchEvent(Names::QUESTS_UPDATED);
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::DailyTaskReward));
}

void ChooseCarFor(const QuestsConfig& quest) {
    if (quest.action == "collect" || quest.action == "open" || !quest.subject.starts_with("car:")) return;
    std::string kind = quest.subject.substr(quest.subject.find(':') + 1);
    for (const auto& car : CarContextManager::Instance()->cars) {
        if (!car->GetCarData()) continue;
        if (car->Source->carClass != kind && Blueprints::RarityOf(car->Source->blueprintId) != kind) continue;
        return UpgradeRules::Choose(car->Source->id);
    }
}

static bool CanCount(const QuestsConfig& quest, RaceOrigin series) {
    if (quest.action == "kill_traffic") return RaceGenerators::HasTraffic(series);
    return quest.action != "drift" || series != RaceOrigin::DragRacers;  // no bends
}

void ChooseRaceFor(const QuestsConfig& quest) {
    if (CanCount(quest, UserProfileExtensions::GetChosenRace(User()))) return;
    for (RaceOrigin kind : RaceKinds::Where(&RaceKind::isHubChoice)) {
        if (!UserProfileExtensions::IsRaceUnlocked(User(), kind) || !CanCount(quest, kind)) continue;
        Profile().LastRaceOrigin = ConvertUtils::ConvertToString(kind);
        return EventManager::DispatchEvent(Names::ACTIVE_RACE_MODE_CHANGED);
    }
}

std::string GetCardFor(const QuestsConfig& quest) {
    std::string found;
    for (auto& card : Profile().CarUpgradeCards) {
        auto kind = DataModelUtils::GetConfig(*card);
        if (!kind || !IsMeant(quest, *kind) || DataModelUtils::GetCardsNeed(*card) == 0) continue;
        if (DataModelUtils::IsReadyToUpgrade(*card)) return card->Id;
        if (found.empty()) found = card->Id;
    }
    return found;
}

// ------------------------------------------------------------------------------------------------------------ presents

TimeSpan GetNextPresentTimer() { return State().VisitGameLastTimeCollected + Interval() - UtcNow(); }

bool IsPresentWaiting() {
    return State().VisitGameCollectedTimes < CrateQuestStateData::PRESENTS_IN_DAY && GetNextPresentTimer() < TimeSpan();
}

void ClaimPresent() {
    ShedulledUpdates::RefreshCrateQuestData();  // one taken as a day begins is the first of that day, not the last one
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

CrownCrateProgress GetCrownCrateProgress() {
    const CrateQuestStateData& state = State();
    auto done = std::ranges::count_if(state.Quests, [](auto& quest) { return IsDone(*quest); });
    return {static_cast<int>(done) + IsPresentWaiting() + CanClaimMainCrate(), state.Progress,
            CrateQuestStateData::MAIN_CRATE_PROGRESS};
}

void RefreshDebug() {
    State().Quests.clear();
    State().VisitGameCollectedTimes = 0;
    State().VisitGameLastTimeCollected = State().QuestsLastFinished = UtcNow() - TimeSpan::FromDays(2);
    EventManager::DispatchEvent(Names::QUESTS_UPDATED);
}

}  // namespace Game::CrateQuests
