#include "game/rules/LeagueUtils.h"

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

}  // namespace Game::LeagueUtils
