#include "game/online/ZORVNotificationManager.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/online/OutsideServices.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/Seasons.h"

namespace Game::ZORVNotificationManager {

namespace {

struct Due {
    TimeSpan delay;
    std::string crate;  // text key of what the title names
};
using Rule = std::optional<Due>();

std::optional<Due> Later(TimeSpan delay) { return delay > TimeSpan() ? std::optional<Due>({delay, ""}) : std::nullopt; }

std::optional<Due> CrateOpened() {
    auto slot = First(Profile().CrateSlots, [](auto& one) { return one.IsProcess && !one.IsOpen(); });
    if (!slot) return std::nullopt;
    auto crate = ConfigurationsExtensions::GetCrate(slot->Id);
    if (!crate) return std::nullopt;
    return Due{CrateSlotsUtils::GetRemaining(*slot, CrateSlotsUtils::GetUnlockTime(*crate)), crate->name};
}

std::optional<Due> TaskFreeCrate() {
    if (Profile().CrateQuest.VisitGameCollectedTimes >= CrateQuestStateData::PRESENTS_IN_DAY)
        return Later(GameDateTime::GetNextDayResetTimer());
    return Later(CrateQuests::GetNextPresentTimer());
}

std::optional<Due> TaskNewAdded() {
    return CrateQuests::IsListFull() ? std::nullopt : Later(CrateQuests::GetNextQuestTimer());
}

std::optional<Due> TournamentReward() {
    const auto& runs = Profile().ChampionshipSave;
    auto isWon = [](auto& run) { return run.second.time > 0 && Championships::ConfigOf(run.first); };
    if (std::none_of(runs.begin(), runs.end(), isWon)) return std::nullopt;
    return Due{GameDateTime::GetNextDayChampionshipResetTimer(), ""};
}

std::optional<Due> SeasonReward() { return Due{Seasons::GetSeasonTimeLeft(), ""}; }

std::optional<Due> LuckyCarNew() { return Due{GameDateTime::GetNextDayResetTimer(), ""}; }

std::optional<Due> MarketFreeItem() {
    DateTime next = LeagueMarket::GetLastMarketRefreshTime() + TimeSpan{TimeSpan::PerDay};
    return Due{next - GameDateTime::UtcNow(), ""};
}

constexpr struct {
    const char* channel;
    const char* text;  // end of its text keys
    const char* smallIcon;
    Rule* rule;
} reminders[] = {
    {"CrateOpened", "crate_opened", "clock", CrateOpened},
    {"TaskFreeCrate", "task_free_crate", "clock", TaskFreeCrate},
    {"TaskNewAdded", "task_new_added", "bell", TaskNewAdded},
    {"TournamentReward", "tournament_reward", "star", TournamentReward},
    {"SeasonReward", "season_reward", "star", SeasonReward},
    {"LuckyCarNew", "lucky_car_new", "bell", LuckyCarNew},
    {"MarketFreeItem", "market_free_item", "clock", MarketFreeItem},
};

void TellOfReminders(const std::string& text) {
    Console::Log("[NOTIFICATIONS] " + text, ConsoleChannelType::Notifications);
}

}  // namespace

void SendAll() {
    OutsideServices::Notifications->CancelAll();  // a game that is left may be closed, too: one set is enough
    for (const auto& reminder : reminders) {
        // The save follows: no fault here may stop it.
        Guard([&] {
            std::optional<Due> due = reminder.rule();
            if (!due) return;
            std::string key = reminder.text;
            std::string crate = due->crate.empty() ? "" : LocalizationManager::Get(due->crate);
            LocalNotification notification{Random::Range(0, std::numeric_limits<int>::max()), due->delay,
                                           LocalizationManager::Get("notif_title_" + key, crate),
                                           LocalizationManager::Get("notif_message_" + key), reminder.smallIcon};
            OutsideServices::Notifications->Schedule(notification);
            TellOfReminders(Format("id: {0}, channel: {1}, delay(minutes): {2}", notification.id, reminder.channel,
                                   due->delay.TotalMinutes()));
        });
    }
    TellOfReminders("Send all notifications complete!");
}

void CancelAll() {
    OutsideServices::Notifications->CancelAll();
    TellOfReminders("Clear all notifications!");
}

}  // namespace Game::ZORVNotificationManager
