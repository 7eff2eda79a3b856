#include "game/hub/SeriesUtils.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"

namespace Game::SeriesUtils {

DateTime GetCurrentSeasonEndTime() {
    DateTime end = GameDateTime::GetNextDayResetTime();
    int weekday = end.Calendar().dayOfWeek;
    return end + TimeSpan{(7 - weekday) % 7 * TimeSpan::PerDay};
}

void ResetSeriesDonutsLastID() {
    GlobalData::UserProfile->UserProfileData->SeriesDonutsLastID = 0;
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

void CountWin(SeriesProgressData& series) {
    constexpr int Most = 7;
    series.ResetWins = false;
    series.Wins = std::min(series.Wins + 1, Most);
}

void Validate() {
    ProfileData& profile = *GlobalData::UserProfile->UserProfileData;
    for (const auto& car : GlobalData::UserProfile->Cars) {
        if (First(profile.SeriesCarRewards, [&](auto& reward) { return reward.CarModel == car->Model; })) continue;
        profile.SeriesCarRewards.push_back(New<SeriesCarRewardData>());
        profile.SeriesCarRewards.back()->CarModel = car->Model;
    }
    for (SeriesProgressData ProfileData::*kind :
         {&ProfileData::SeriesDragNRace, &ProfileData::SeriesTimeRaces, &ProfileData::SeriesDragRaces,
          &ProfileData::SeriesDriftRaces, &ProfileData::SeriesCrowdRaces, &ProfileData::SeriesDonuts,
          &ProfileData::SeriesGhostRaces, &ProfileData::SeriesBrakeRaces}) {
        SeriesProgressData& series = profile.*kind;
        series.Chapter = std::max(series.Chapter, 1);
        if (std::exchange(series.ResetWins, false)) series.Wins = 0;
    }
}

}  // namespace Game::SeriesUtils
