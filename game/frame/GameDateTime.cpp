#include "game/frame/GameDateTime.h"

#include <optional>

#include "engine/core/Time.h"
#include "game/data/GlobalData.h"

namespace Game::GameDateTime {

static std::optional<DateTime> start;  // game time at the start of the process

void Initialize(DateTime utcNow) { start = utcNow - TimeSpan::FromSeconds(Time::Real()); }
void Initialize(int64_t unixSeconds) { Initialize(DateTime::FromUnix(unixSeconds)); }

DateTime UtcNow() {
    if (!start) Initialize(DateTime::UtcNow());
    return *start + TimeSpan::FromSeconds(Time::Real());
}

TimeSpan GMToffset() { return Profile().UtcOffset; }
DateTime NowTimeZone() { return UtcToTimeZone(UtcNow()); }
DateTime UtcToTimeZone(DateTime utc) { return utc == DateTime() ? utc : utc + GMToffset(); }
DateTime TimeZoneToUtc(DateTime zone) { return zone - GMToffset(); }

// The latest such hour at or before the time.
static DateTime LastHour(DateTime time, int hour) {
    DateTime today = time.Date() + TimeSpan{hour * TimeSpan::PerHour};
    return time.Hour() < hour ? today - TimeSpan{TimeSpan::PerDay} : today;
}

int dayStartHour = -1;  // not read yet

static int DayStartHour() {
    if (dayStartHour < 0) dayStartHour = GlobalData::Configurations->ConstantInt("dayStartHour");
    return dayStartHour;
}
static int ChampionshipHour() {
    const Configurations& current = *GlobalData::Configurations;
    bool own = current.Constants_dic.contains("championship_refresh_time");
    return current.ConstantInt(own ? "championship_refresh_time" : "dayStartHour");
}

DateTime GetLastDayResetTime() { return TimeZoneToUtc(LastHour(NowTimeZone(), DayStartHour())); }
DateTime GetNextDayResetTime() { return GetLastDayResetTime() + TimeSpan{TimeSpan::PerDay}; }
TimeSpan GetNextDayResetTimer() { return GetNextDayResetTime() - UtcNow(); }

DateTime GetLastDayChampionshipResetTime() { return GetLastDayChampionshipResetTime(UtcNow()); }
DateTime GetLastDayChampionshipResetTime(DateTime time) { return LastHour(time, ChampionshipHour()); }
DateTime GetNextDayChampionshipResetTime() { return GetLastDayChampionshipResetTime() + TimeSpan{TimeSpan::PerDay}; }
TimeSpan GetNextDayChampionshipResetTimer() { return GetNextDayChampionshipResetTime() - UtcNow(); }

}  // namespace Game::GameDateTime
