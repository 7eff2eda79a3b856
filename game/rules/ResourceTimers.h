#pragma once

#include <string>
#include <utility>

#include "engine/core/DateTime.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/UserData.h"

// When a resource of the player refills, in UTC.
namespace Game::ResourceTimers {

DateTime GetResourceCooldownTimer(const ResourceRechargeConfig& config);  // past when it is due or full
// The hours of the day at which it is refilled: the last one at or before now, and the next one.
std::pair<DateTime, DateTime> GetResourceRestoreInterval(const ResourceRechargeConfig& config);

DateTime GetResourceCooldownTimer(const std::string& id);  // of a resource that recharges

}  // namespace Game::ResourceTimers
