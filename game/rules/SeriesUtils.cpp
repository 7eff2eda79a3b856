#include "game/rules/SeriesUtils.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::SeriesUtils {

namespace {

template <class Change>
void ForAll(Change change) {
    for (const RaceKind& kind : RaceKinds::All())
        if (kind.series) change(Profile().*kind.series);
}

}  // namespace

// --------------------------------------------------------------------------------------------------------- progress

SeriesProgressData* GetProgress(RaceOrigin origin) {
    auto series = RaceKinds::Of(origin).series;
    return series ? &(Profile().*series) : nullptr;
}

void Begin(RaceOrigin origin, const ResourceItem& paid) {
    if (auto* series = GetProgress(origin)) series->ResetWins = true;
    Profile().RaceUnderway.Origin = EnumToText(origin);
    Profile().RaceUnderway.Paid = paid;
    SaveGame();
}
void End() { Profile().RaceUnderway = {}; }

void GiveBack() {
    const RaceUnderwayData race = std::exchange(Profile().RaceUnderway, {});
    for (const RaceKind& kind : RaceKinds::All())
        if (kind.series && EnumToText(kind.origin) == race.Origin) KeepStreak(Profile().*kind.series);
    if (race.Paid.Amount > 0) UserProfileExtensions::AddResource(User(), race.Paid);
    SaveGame();
}

void CountWin(SeriesProgressData& series) {
    constexpr int Most = 7;
    series.ResetWins = false;
    series.Wins = std::clamp(series.Wins + 1, 0, Most);
}

void KeepStreak(SeriesProgressData& series) { series.ResetWins = false; }

void Validate(SeriesProgressData& series) {
    series.Chapter = std::max(series.Chapter, 1);
    if (!std::exchange(series.ResetWins, false)) return;
    series.Wins = 0;
    SaveGame();
}

void Validate() {
    ValidateCarPrizes();
    ForAll([](SeriesProgressData& series) { Validate(series); });
}

void ValidateCarPrizes() {
    for (const auto& car : User().Cars) {
        if (First(Profile().SeriesCarRewards, [&](auto& reward) { return reward.CarModel == car->Model; })) continue;
        Profile().SeriesCarRewards.push_back(New<SeriesCarRewardData>());
        Profile().SeriesCarRewards.back()->CarModel = car->Model;
    }
}

void ResetAll() {
    ForAll([](SeriesProgressData& series) {
        series.Wins = 0;
        series.Chapter = 1;
    });
    Profile().SeriesPrizePoolIndex = 0;
    Profile().SeriesCarRewards.clear();
    ValidateCarPrizes();
    ResetSeriesDonutsLastID();
}

void ResetSeriesDonutsLastID() {
    Profile().SeriesDonutsLastID = 0;
    SaveGame();
}

// ------------------------------------------------------------------------------------------------- season and tours

DateTime GetCurrentSeasonStartTime() {
    DateTime start = GameDateTime::GetLastDayResetTime();
    return start - TimeSpan{(start.Calendar().dayOfWeek + 6) % 7 * TimeSpan::PerDay};
}

DateTime GetCurrentSeasonEndTime() {
    DateTime end = GameDateTime::GetNextDayResetTime();
    int weekday = end.Calendar().dayOfWeek;
    return end + TimeSpan{(7 - weekday) % 7 * TimeSpan::PerDay};
}

List<std::string> GetAllRacingTourPrizes(const std::string& model) {
    const List<std::string>& prizes = GlobalData::Configurations->Cars_dic.at(model)->tourPrizes;
    List<std::string> all{""};
    for (int rank = 1; rank < GlobalData::Configurations->CarRacingRewards.Count(); ++rank)
        all.push_back(prizes[std::min(rank, prizes.Count()) - 1]);
    return all;
}

List<std::string> GetAllRacingTourPrizesVIP() {
    List<std::string> all;
    for (auto& rank : GlobalData::Configurations->CarRacingRewards) all.push_back(rank->prizeVip);
    return all;
}

int GetAdditionalRatingPoints(const std::string& model) {
    Ptr<CarData> car = UserProfileExtensions::GetCar(User(), model);
    int cog = CarDataExtensions::GetCog(car);
    int points = 0;
    for (auto& level : GlobalData::Configurations->CarTechLevels)
        if (level->cogMin <= cog) points = level->racingPointsPerWin;
    return points;
}

}  // namespace Game::SeriesUtils
