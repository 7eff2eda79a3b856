#include "game/rules/ShedulledUpdates.h"

#include <algorithm>
#include <cmath>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/ProfileRepair.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/ResourceTimers.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::ShedulledUpdates {

using GameDateTime::GetLastDayResetTime;
using GameDateTime::UtcNow;

static const Configurations& Current() { return *GlobalData::Configurations; }

static void Fill(const ResourceRechargeConfig& config) {
    int missing = config.maxAmount - Profile().GetResource(config.resource);
    if (missing > 0) UserProfileExtensions::AddResource(Profile(), config.resource, missing);
}

static bool HasRestoreHours(const ResourceRechargeConfig& config) {
    return !config.restore.empty() && !config.restore[0].empty();
}

void RegenResourcesFirstTime() {
    bool changed = false;
    auto& timers = Profile().ResourcesTimers;
    for (const auto& config : Current().ResourcesRecharge) {
        if (config->regen > 0 && !timers.contains(config->resource)) {
            if (config->firstTimeRestore)
                Fill(*config);
            else
                timers[config->resource] = UtcNow();
            changed = true;
        }
        if (HasRestoreHours(*config)) TryRestoreResource(*config);
    }
    if (changed) SaveGame();
}

void RegenResourcesEachSecond() {
    for (const auto& config : Current().ResourcesRecharge)
        if (config->regen > 0 && Profile().ResourcesTimers.contains(config->resource)) TryRegenResource(*config);
}

void TryRegenResource(const ResourceRechargeConfig& config) {
    int missing = config.maxAmount - Profile().GetResource(config.resource);
    if (missing <= 0) return;
    DateTime timer = Profile().ResourcesTimers[config.resource];
    double elapsed = (UtcNow() - timer).TotalSeconds();
    if (elapsed < config.regen) return;
    if (elapsed >= static_cast<double>(config.regen) * missing)
        Fill(config);  // the change takes the timer away
    else {
        int units = static_cast<int>(elapsed / config.regen);
        UserProfileExtensions::AddResource(Profile(), config.resource, units);
        Profile().ResourcesTimers[config.resource] =
            timer + TimeSpan::FromSeconds(static_cast<double>(config.regen) * units);
    }
    SaveGame();
}

void TryRestoreResource(const ResourceRechargeConfig& config) {
    auto& timers = Profile().ResourcesTimers;
    auto timer = timers.find(config.resource);  // none: never refilled
    if (timer != timers.end() && timer->second >= ResourceTimers::GetResourceRestoreInterval(config).first) return;
    Fill(config);
    timers[config.resource] = UtcNow() - TimeSpan::FromSeconds(std::max(config.cooldown, 0));
    SaveGame();
}

// A record for each task of the configuration, none for others. `renew` starts the task of a day (`due`: it is new or
// of an earlier day) and tells whether it did.
template <class Data, class Config, class Renew>
static void RestartTasks(List<Ptr<Data>>& tasks, std::string Data::* id, const List<Ptr<Config>>& configs,
                         std::string Config::* configId, Renew renew) {
    bool changed = false;
    for (const auto& config : configs) {
        auto task = First(tasks, [&](auto& entry) { return entry.*id == (*config).*configId; });
        if (!task) {
            tasks.push_back(task = New<Data>());
            (*task).*id = (*config).*configId;
        }
        changed |= renew(*task, *config, task->Updated < GetLastDayResetTime());
    }
    changed |= std::erase_if(tasks, [&](const auto& task) {
                   return !First(configs, [&](auto& config) { return config.*configId == (*task).*id; });
               }) > 0;
    if (changed) SaveGame();
}

void RestartTimeSlotsTasks() {
    RestartTasks(Profile().TimeSlotsTasks, &TimeSlotsTasksData::Id, Current().TimeSlotsTasks, &TimeSlotsTasksConfig::id,
                 [](TimeSlotsTasksData& task, const TimeSlotsTasksConfig& config, bool due) {
                     due &= task.Cars.empty() || task.Cars[0].empty();
                     if (due)
                         ProgressionRules::Restart(task, config);
                     else if (task.Cars.empty())
                         task.Cars = ProgressionRules::GetSlots(config);
                     return due;
                 });
}

void RestartTimeTasks() {
    RestartTasks(Profile().TimeTasks, &TimeTasksData::ResourceId, Current().TimeTasks, &TimeTasksConfig::resource,
                 [](TimeTasksData& task, const TimeTasksConfig& config, bool due) {
                     if (!due || !task.Cars.empty()) return false;
                     ProgressionRules::Restart(task, config);
                     return true;
                 });
}

void RefreshCrateQuestData() {
    CrateQuestStateData& state = Profile().CrateQuest;
    DateTime reset = GetLastDayResetTime();
    if (state.VisitGameLastTimeCollected >= reset) return;
    state.VisitGameCollectedTimes = 0;
    state.VisitGameLastTimeCollected = reset - TimeSpan{TimeSpan::PerDay};
    EventManager::DispatchEvent(EventTypeConstants::QUESTS_UPDATED);
}

void RefreshMarket() {
    MarketData& market = Profile().LeagueMarket;
    if (market.Updated < LeagueMarket::GetLastMarketRefreshTime() || market.Items.empty()) LeagueMarket::Reset(market);
}

// The last day that was begun. Its field is older than the day itself, hence the name.
static DateTime& DayBegun() { return Profile().EventLuckyChipsLastDate; }
bool IsNewDay() { return DayBegun() < GetLastDayResetTime(); }

void RefreshLuckyChips() {
    if (!IsNewDay()) return;
    DayBegun() = UtcNow();
    Profile().EventLuckyChipsProgress.clear();
    SaveGame();
}

void StartNewDay() {
    for (const auto& config : Current().ResourcesRecharge)
        if (HasRestoreHours(*config)) TryRestoreResource(*config);
    SeriesUtils::ResetSeriesDonutsLastID();
    ProfileRepair::Validate(User());
    Profile().RewardedAdsTimesDay = 0;
}

void RefreshSeasonRankings() {
    UserData& user = User();
    if (!SeasonAccounts::Follow(user)) return;
    user.UpdateCarCogRank = user.UpdateExpRank = user.UpdateGarageCogRank = true;
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
}

void ValidateAchievements() {
    size_t known = Profile().Achievements.size();
    for (const auto& config : Current().Achievements) {
        if (First(Profile().Achievements, [&](auto& item) { return item.Id == config->id; })) continue;
        Profile().Achievements.push_back(New<AchievementItem>(AchievementItem{.Id = config->id}));
    }
    if (Profile().Achievements.size() == known) return;
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::ACHIEVEMENTS_UPDATED);
}

}  // namespace Game::ShedulledUpdates
