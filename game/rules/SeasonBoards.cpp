#include "game/rules/SeasonBoards.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Seasons.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::SeasonBoards {

namespace {

template <const char* const& id>
int Amount(const UserData& user) {
    return UserProfileExtensions::GetResource(user, id);
}
int BestCog(const UserData& user) {
    Ptr<CarData> best = BestCar(user);
    return best ? CarDataExtensions::GetCog(best) : 0;
}
int GarageCog(const UserData& user) {
    int sum = 0;
    for (auto& car : user.Cars) sum += CarDataExtensions::GetCog(car);
    return sum;
}

using namespace ResourceIdConstants;
namespace Prizes = SeasonRewardsIDConstants;

const SeasonBoard Boards[] = {
    {EnumLeadersTab::LeaguePoints, "LeaguePoints", Seasons::GetLeaguePointsTopId, Prizes::SERIES_RATING_POINTS,
     "leaders_league_points", LEAGUE_RATING_POINTS, true, Amount<LEAGUE_RATING_POINTS>, &UserData::UpdateLeaguePRank,
     &SeasonRecordsData::LeaguePointsSeasonParticipated},
    {EnumLeadersTab::Cars, "Cars", Seasons::GetCarCogTopId, Prizes::CAR_COG, "leaders_cars", "", true, BestCog,
     &UserData::UpdateCarCogRank, &SeasonRecordsData::CarCogSeasonParticipated},
    {EnumLeadersTab::PlayersExp, "Experience", Seasons::GetExperienceTopId, Prizes::USER_XP, "leaders_exp", EXPERIENCE,
     false, Amount<EXPERIENCE>, &UserData::UpdateExpRank, &SeasonRecordsData::ExperienceSeasonParticipated},
    {EnumLeadersTab::TournamentPoints, "Tournament", Seasons::GetChampionshipPointsAccTopId, Prizes::TOURNAMENT_POINTS,
     "leaders_tournament", CHAMPIONSHIP_POINTS, false, Amount<CHAMPIONSHIP_POINTS>, &UserData::UpdateChampPointsRank,
     &SeasonRecordsData::ChampPointsSeasonParticipated},
    {EnumLeadersTab::GarageCarsCOG, "Garage COG", Seasons::GetGarageCogTopId, Prizes::GARAGE_COG, "leaders_garage_cog",
     "", false, GarageCog, &UserData::UpdateGarageCogRank, &SeasonRecordsData::GarageCogSeasonParticipated},
};

SeasonRecordsData& Records() { return Profile().SeasonRecords; }
int CurrentSeason() { return Seasons::GetSeasonNumber(GameDateTime::UtcNow()); }

}  // namespace

std::span<const SeasonBoard> All() { return Boards; }
const SeasonBoard& Of(EnumLeadersTab tab) { return Boards[static_cast<int>(tab)]; }

Ptr<CarData> BestCar(const UserData& user) {
    auto best = std::ranges::max_element(user.Cars, {}, [](auto& car) { return CarDataExtensions::GetCog(car); });
    return best == user.Cars.end() ? nullptr : *best;
}

List<int> Finished(const SeasonBoard& board) {
    int current = CurrentSeason();
    List<int> seasons = Records().*board.participated;
    std::erase_if(seasons, [&](int season) { return season >= current; });
    return seasons;
}

int CountPrizes() {
    return static_cast<int>(std::ranges::count_if(Boards, [](auto& board) { return !Finished(board).empty(); }));
}

const List<int>& Ranges() {
    static const List<int> ranges{1, 2, 3, 10, 50, 100, 250, 500, 1000};
    return ranges;
}

const List<std::string>& PrizesFor(const SeasonBoard& board, int place) {
    static const List<std::string> none;
    using Config = SeasonRewardsConfig;
    constexpr List<std::string> Config::* tiers[] = {
        &Config::prize_top1,   &Config::prize_top2,   &Config::prize_top3,
        &Config::prize_top10,  &Config::prize_top50,  &Config::prize_top100,
        &Config::prize_top250, &Config::prize_top500, &Config::prize_top1000};
    auto config =
        First(GlobalData::Configurations->SeasonRewards, [&](auto& entry) { return entry.id == board.rewards; });
    auto range = std::ranges::lower_bound(Ranges(), place);
    if (!config || place < 1 || range == Ranges().end()) return none;
    return (*config).*tiers[range - Ranges().begin()];
}

}  // namespace Game::SeasonBoards
