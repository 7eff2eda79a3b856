#include "game/data/FormerSeasons.h"

#include <algorithm>
#include <ranges>

#include "engine/core/Json.h"

namespace Game {

namespace {

struct FormerSeasonsData {
    int LeftSeason = 0;  // the last one before a clock led years back
    List<int> Over;      // ended, or paid, by whatever clock; the last one at the end
    int EndedSeason = 0;
    std::map<std::string, int> EndedValues;
    TYPE(FormerSeasonsData)
};
struct FormerProfileData {
    FormerSeasonsData SeasonRecords;
    TYPE(FormerProfileData)
};
struct FormerSaveData {
    FormerProfileData UserProfileData;
    TYPE(FormerSaveData)
};
FIELDS(FormerSeasonsData, LeftSeason, Over, EndedSeason, EndedValues)
FIELDS(FormerProfileData, SeasonRecords)
FIELDS(FormerSaveData, UserProfileData)

}  // namespace

// When he left a season isn't known. One right before the running one ended then, by the last save at the latest; from
// any other a clock may have led away, so it can go on.
void TakeFormerSeasons(ProfileData& profile, const std::string& text) {
    SeasonRecordsData& records = profile.SeasonRecords;
    if (records.LastSeasonUpdated == 0 || !records.Accounts.empty()) return;
    FormerSeasonsData former = FromJson<FormerSaveData>(text).UserProfileData.SeasonRecords;
    auto add = [&](int season, DateTime until) -> SeasonAccountData& {
        return *records.Accounts.insert(records.Accounts.begin(), {season, until, until, {}, {}});
    };
    // After such a clock the running season was a guess.
    SeasonAccountData& running = add(former.LeftSeason > 0 ? 0 : records.LastSeasonUpdated, profile.Updated);
    for (const char* id : {ResourceIdConstants::LEAGUE_RATING_POINTS, ResourceIdConstants::CHAMPIONSHIP_POINTS})
        running.Left[id] = profile.GetResource(id);  // as if he had won them all there
    if (former.LeftSeason > 0) add(former.LeftSeason, profile.Created);
    if (std::ranges::find(former.Over, former.EndedSeason) == former.Over.end())
        former.Over.push_back(former.EndedSeason);
    int next = records.LastSeasonUpdated;
    for (int season : former.Over | std::views::reverse) {
        if (season <= 0) continue;
        bool isRightBefore = season + 1 == next;
        SeasonAccountData& account = add(season, isRightBefore ? profile.Updated : profile.Created);
        account.IsPaid = true;
        if (season == former.EndedSeason) account.Values = former.EndedValues;
        next = isRightBefore ? season : 0;
    }
}

}  // namespace Game
