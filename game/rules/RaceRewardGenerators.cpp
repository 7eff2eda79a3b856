#include "game/rules/RaceRewardGenerators.h"

#include "engine/core/Format.h"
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

using ResourceIdConstants::BOOSTER_CRATE_TIME;
using ResourceIdConstants::BOOSTER_SILVER;

// The booster of crates does it, too.
int Multiplied(int rating) {
    if (!BoostersUtils::CheckActiveBooster(BOOSTER_CRATE_TIME)) return rating;
    return static_cast<int>(ConfigurationsExtensions::GetBooster(BOOSTER_CRATE_TIME)->value *
                            static_cast<float>(rating));
}

void UseSilverBooster() {
    if (!BoostersUtils::CheckActiveBooster(BOOSTER_SILVER)) return;
    auto used = First(Profile().Boosters, [](auto& booster) { return booster.Id == BOOSTER_SILVER; });
    ++used->UsedInDay;
    used->LastUpdate = GameDateTime::UtcNow();
    SaveGame();
}

std::string About(int rating) { return rating == 0 ? "0" : "≈" + Format(rating < 0 ? "{0:+}" : "{0}", rating); }

}  // namespace

std::string GetRatingOfWin(const LeagueConfig& league) { return About(Multiplied(league.ratingWin)); }
std::string GetRatingOfLoss(const LeagueConfig& league) { return About(league.ratingLoose); }

int GetSilverOfWin(const LeagueConfig& league) {
    if (!BoostersUtils::CheckActiveBooster(BOOSTER_SILVER)) return league.silverWin;
    return league.silverWin + static_cast<int>(ConfigurationsExtensions::GetBooster(BOOSTER_SILVER)->value);
}

void GenerateRewardLeague(List<ResourceItem>& prizes, bool result, bool tutorial) {
    constexpr int TutorialRating = 100;
    LeagueConfig& league = *LeagueUtils::GetCurrentLeague();
    prizes.clear();
    if (result) {
        prizes.push_back({Rating, Multiplied(ProgressionRules::GetRatingWin(league))});
        int silver = GetSilverOfWin(league);
        UseSilverBooster();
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
