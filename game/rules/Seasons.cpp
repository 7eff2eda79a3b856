#include "game/rules/Seasons.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game {

using ConfigurationsExtensions::GetConstantInt;

static DateTime FirstSeason() { return DateTime(2019, 6, 16, GetConstantInt("season_start_time")); }
static TimeSpan SeasonLength() { return {GetConstantInt("season_duration_weeks") * 7 * TimeSpan::PerDay}; }

namespace Seasons {

int GetSeasonNumber(DateTime date) {
    int64_t since = (date - FirstSeason()).ticks, length = SeasonLength().ticks;
    if (length <= 0) throw RangeError("a season must last a week or more");
    return static_cast<int>(since / length - (since % length < 0)) + 1;
}

std::string GetLeaguePointsTopId(int season) { return "league_points_season_" + std::to_string(season); }
std::string GetCarCogTopId(int season) { return "car_cog_season_" + std::to_string(season); }
std::string GetExperienceTopId(int season) { return "exp_season_" + std::to_string(season); }
std::string GetChampionshipPointsAccTopId(int season) { return "ch_points_season_" + std::to_string(season); }
std::string GetGarageCogTopId(int season) { return "garage_cog_season_" + std::to_string(season); }

std::string GetChampionshipDailyTopId(const std::string& id, DateTime dateTime) {
    DateTime::Parts date = dateTime.Calendar();
    std::string top = "ch_daily_" + id;
    for (int part : {date.day, date.month, date.year}) top += "_" + std::to_string(part);
    Console::Log("ChampionshipDailyTopId: " + top);
    return top;
}

static TopState StateOf(const std::string& id, DateTime now) {
    constexpr std::string (*Ids[])(int) = {GetLeaguePointsTopId, GetCarCogTopId, GetExperienceTopId,
                                           GetChampionshipPointsAccTopId, GetGarageCogTopId};
    List<std::string> parts = Split(id, '_');
    int number = ParseInt(parts.back()), season = GetSeasonNumber(now);
    if (std::ranges::any_of(Ids, [&](auto make) { return make(number) == id; })) {
        if (number < 1 || number > season) return TopState::Unknown;
        return number + 1 >= season ? TopState::Open : TopState::Over;
    }
    constexpr int Parts = 6;  // "ch_daily_3_24_12_2026"
    bool isDaily = parts.Count() == Parts && First(GlobalData::Configurations->Championship,
                                                   [&](auto& one) { return std::to_string(one.id) == parts[2]; });
    if (!isDaily) return TopState::Unknown;
    DateTime night(number, ParseInt(parts[4]), ParseInt(parts[3]), 23);
    DateTime start = GameDateTime::GetLastDayChampionshipResetTime(night);
    if (start > now || GetChampionshipDailyTopId(parts[2], start) != id) return TopState::Unknown;
    return now < start + TimeSpan{TimeSpan::PerDay} + SeasonLength() ? TopState::Open : TopState::Over;
}

TopState GetTopState(const std::string& id, DateTime now) {
    try {
        return StateOf(id, now);
    } catch (const FormatError&) {
        return TopState::Unknown;
    }
}

static DateTime SeasonBoundary(int seasonsOn, bool silence, const char* name) {
    int number = GetSeasonNumber(GameDateTime::UtcNow()) - 1 + seasonsOn;
    DateTime time = FirstSeason() + TimeSpan{number * SeasonLength().ticks};
    if (!silence)
        Console::Log(std::string("[GameDateTime] season ") + name + ": " + ToText(GameDateTime::UtcToTimeZone(time)));
    return time;
}

DateTime GetSeasonStartTime(bool silence) { return SeasonBoundary(0, silence, "start"); }
DateTime GetSeasonEndTime(bool silence) { return SeasonBoundary(1, silence, "end"); }
TimeSpan GetSeasonTimeLeft() { return GetSeasonEndTime(true) - GameDateTime::UtcNow(); }
float GetSeasonProgress() {
    return Clamp01(1 - static_cast<float>(GetSeasonTimeLeft().TotalMinutes() / SeasonLength().TotalMinutes()));
}

}  // namespace Seasons

}  // namespace Game
