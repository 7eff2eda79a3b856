#include "game/rules/RaceRewardGenerators.h"

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/ProgressionRules.h"

namespace Game::RaceRewardGenerators {

namespace {

constexpr const char* Rating = "league_rating_points";

int SilverOfWin(const LeagueConfig& league) {
    constexpr const char* Booster = "booster_silver";
    if (!BoostersUtils::CheckActiveBooster(Booster)) return league.silverWin;
    auto used = First(Profile().Boosters, [](auto& booster) { return booster.Id == Booster; });
    ++used->UsedInDay;
    used->LastUpdate = GameDateTime::UtcNow();
    SaveGame();
    return league.silverWin + static_cast<int>(ConfigurationsExtensions::GetBooster(Booster)->value);
}

}  // namespace

void GenerateRewardLeague(List<ResourceItem>& prizes, bool result, bool tutorial) {
    constexpr const char* CrateTime = "booster_crate_time";  // also multiplies the rating
    constexpr int TutorialRating = 100;
    LeagueConfig& league = *LeagueUtils::GetCurrentLeague();
    prizes.clear();
    if (result) {
        float multiplier =
            BoostersUtils::CheckActiveBooster(CrateTime) ? ConfigurationsExtensions::GetBooster(CrateTime)->value : 1;
        float rating = static_cast<float>(ProgressionRules::GetRatingWin(league));
        prizes.push_back({Rating, static_cast<int>(multiplier * rating)});
        int silver = SilverOfWin(league);
        if (silver >= 1) prizes.push_back({"silver", silver});
    } else
        prizes.push_back({Rating, ProgressionRules::GetRatingLose(league)});
    if (!tutorial) return;
    prizes.erase(prizes.begin());
    prizes.push_back({Rating, TutorialRating});
}

void GenerateRewardPVP(List<ResourceItem>& prizes, bool result) {
    prizes.clear();
    List<std::string> points{"10", "5"};
    if (GlobalData::Configurations->Constants_dic.contains("pvpWinLoosePoints"))
        points = ConfigurationsExtensions::GetConstantArray("pvpWinLoosePoints");
    if (!result) return prizes.push_back({"pvp_points", -ParseInt(points[1])});
    const ResourceItem& stake = Profile().PvpLastSlot->rate;
    prizes.push_back({"pvp_points", ParseInt(points[0])});
    prizes.push_back({stake.Id, 2 * stake.Amount});
}

void GenerateRewardTournament(List<ResourceItem>& prizes) { prizes.clear(); }

}  // namespace Game::RaceRewardGenerators
