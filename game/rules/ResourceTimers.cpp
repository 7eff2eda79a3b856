#include "game/rules/ResourceTimers.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game::ResourceTimers {

DateTime GetResourceCooldownTimer(const ResourceRechargeConfig& config) {
    ProfileData& profile = Profile();
    int amount = profile.GetResource(config.resource);
    auto timer = profile.ResourcesTimers.find(config.resource);
    bool hasTimer = timer != profile.ResourcesTimers.end();
    DateTime now = GameDateTime::UtcNow();

    if (config.cooldown >= 1) {
        if (amount >= 1)
            return hasTimer ? timer->second + TimeSpan::FromSeconds(config.cooldown)
                            : now - TimeSpan::FromSeconds(config.cooldown + 1);
    } else if (amount >= config.maxAmount)
        return now - TimeSpan::FromDays(10);
    else if (config.regen >= 1)
        return (hasTimer ? timer->second : now) + TimeSpan::FromSeconds(config.regen);

    auto [previous, next] = GetResourceRestoreInterval(config);
    return !hasTimer || timer->second <= previous ? previous : next;
}

std::pair<DateTime, DateTime> GetResourceRestoreInterval(const ResourceRechargeConfig& config) {
    List<int> hours;
    for (const std::string& key : config.restore) hours.push_back(ConfigurationsExtensions::GetConstantInt(key));
    std::ranges::sort(hours);
    DateTime now = GameDateTime::NowTimeZone();
    auto at = [&](int hour, int days) {
        DateTime zone = now.Date() + TimeSpan{hour * TimeSpan::PerHour + days * TimeSpan::PerDay};
        return GameDateTime::TimeZoneToUtc(zone);
    };
    auto next = std::ranges::upper_bound(hours, now.Hour());
    return {next == hours.begin() ? at(hours.back(), -1) : at(next[-1], 0),
            next == hours.end() ? at(hours.front(), 1) : at(*next, 0)};
}

DateTime GetResourceCooldownTimer(const std::string& id) {
    auto recharge = ConfigurationsExtensions::GetRecharge(id);
    return recharge ? GetResourceCooldownTimer(*recharge) : GameDateTime::UtcNow();
}

}  // namespace Game::ResourceTimers
