#pragma once

#include "game/data/ConfigEconomy.h"
#include "game/data/ProfileResourcesChangedEvent.h"

// What the passing of time does to the live profile, and what follows from a changed amount. By the game clock.
//
// ResourcesTimers holds, by kind of resource: for one that regenerates, from when the next unit counts (only below its
// maximum); for one with restore hours, its last refill; for one with a cooldown, the last time it was used.
namespace Game::ShedulledUpdates {

// At the start of a game without a server. Where the device's clock is behind the last save, either it is wrong now (an
// empty battery is enough), or it ran ahead before. Nobody can tell, so for one start the game's clock goes on from
// that save, and nothing is over, lost or paid twice; when it is still behind at the next one, it is trusted, unless
// it shows a time before the first season.
void StartClock();

// No date can lie ahead of now, unless the clock ran ahead and was put right since: all that waits for it would wait as
// long. What was paid for and runs out (VIP status, boosters) keeps its dates, for the clock may be behind as well.
void ForgetTheFuture();

void RegenResourcesFirstTime();
void RegenResourcesEachSecond();
void TryRegenResource(const ResourceRechargeConfig& config);
void TryRestoreResource(const ResourceRechargeConfig& config);

// Once a day. Tasks in which cars are on their way go on.
void RestartTimeSlotsTasks();
void RestartTimeTasks();
void RefreshCrateQuestData();
void RefreshMarket();
bool IsNewDay();  // until the lucky chips are refreshed
void RefreshLuckyChips();
void StartNewDay();  // refills by the hour, series, repairs, counted ads

void RefreshSeasonRankings();  // once a season
void ValidateAchievements();   // a record for each one that the game has

void ApplyResourceChange(const ProfileResourcesChangedEvent& event);

}  // namespace Game::ShedulledUpdates
