#include "game/rules/LeagueUtils.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"

namespace Game::LeagueUtils {

template <class Match>
static Ptr<LeagueConfig> Last(Match match) {
    Ptr<LeagueConfig> last;
    for (const auto& league : GlobalData::Configurations->League)
        if (match(*league)) last = league;
    return last;
}

int Rating() { return Profile().GetResource(ResourceIdConstants::LEAGUE_RATING_POINTS); }

Ptr<LeagueConfig> GetCurrentLeague() { return GetLeague(Rating()); }

Ptr<LeagueConfig> GetLeague(int leagueRatingPoints) {
    return Last([&](const LeagueConfig& league) { return league.ratingMin <= leagueRatingPoints; });
}

Ptr<LeagueConfig> GetLeagueByIndex(int index) {
    return First(GlobalData::Configurations->League, [=](auto& league) { return league.index == index; });
}

Ptr<LeagueConfig> GetNextLeague(int leagueRatingPoints) {
    int next = GetLeague(leagueRatingPoints)->index + 1;
    return Last([&](const LeagueConfig& league) { return league.index <= next; });
}

float GetProgress(int leagueRatingPoints) {
    int from = GetLeague(leagueRatingPoints)->ratingMin, to = GetNextLeague(leagueRatingPoints)->ratingMin;
    if (leagueRatingPoints >= to) return 1;
    return static_cast<float>(leagueRatingPoints - from) / static_cast<float>(to - from);
}

// The last league has no next one to grow towards. If it stayed as it begins, whoever has all cards and stars would win
// every race for ever.
float GetGrowth() {
    constexpr float PointsInLast = 2500;
    Ptr<LeagueConfig> league = GetCurrentLeague();
    if (GetNextLeague(Rating()) != league) return GetProgress(Rating());
    return Clamp01(static_cast<float>(Rating() - league->ratingMin) / PointsInLast);
}

float GetNow(const List<int>& range) {
    return Lerp(static_cast<float>(range[0]), static_cast<float>(range[1]), GetGrowth());
}

}  // namespace Game::LeagueUtils
