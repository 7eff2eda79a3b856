#pragma once

#include <cstdint>

#include "engine/core/DateTime.h"

// The game's clock. It is set once, from the backend or the device, and then follows real time, so that nobody moves
// game time with the device's clock. Days begin at a configured hour in the player's zone; championship days in UTC.
namespace Game::GameDateTime {

using namespace Engine;

void Initialize(DateTime utcNow);
void Initialize(int64_t unixSeconds);
DateTime UtcNow();

TimeSpan GMToffset();  // of the player's time zone
DateTime NowTimeZone();
DateTime UtcToTimeZone(DateTime utc);  // the zero date stays
DateTime TimeZoneToUtc(DateTime zone);

extern int dayStartHour;         // kept from the first configuration of a run, so that none brings a second new day
DateTime GetLastDayResetTime();  // at or before now, in UTC like all below
DateTime GetNextDayResetTime();
TimeSpan GetNextDayResetTimer();
DateTime GetLastDayChampionshipResetTime();
DateTime GetLastDayChampionshipResetTime(DateTime time);
DateTime GetNextDayChampionshipResetTime();
TimeSpan GetNextDayChampionshipResetTimer();

}  // namespace Game::GameDateTime
