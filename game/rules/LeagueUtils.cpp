#include "game/rules/LeagueUtils.h"

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"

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

CrownCrateProgress GetCrownCrateProgress() {
    const CrateQuestStateData& state = Profile().CrateQuest;
    CrownCrateProgress progress{0, state.Progress, CrateQuestStateData::MAIN_CRATE_PROGRESS};
    for (const auto& quest : state.Quests) {
        auto config = First(GlobalData::Configurations->Quests, [&](auto& entry) { return entry.id == quest->Id; });
        if (config && quest->Progress >= static_cast<float>(config->counterMax)) ++progress.claimable;
    }
    TimeSpan interval = TimeSpan::FromHours(ConfigurationsExtensions::GetConstantInt("quest_add_interval_h"));
    bool isPresentDue = state.VisitGameLastTimeCollected + interval < GameDateTime::UtcNow();
    if (isPresentDue && state.VisitGameCollectedTimes < CrateQuestStateData::PRESENTS_IN_DAY) ++progress.claimable;
    return progress;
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
