#pragma once

#include <span>

#include "game/data/ConfigCompetition.h"
#include "game/data/UserData.h"

namespace Game {

enum class EnumLeadersTab { LeaguePoints, Cars, PlayersExp, TournamentPoints, GarageCarsCOG };

namespace SeasonRewardsIDConstants {
inline constexpr const char *SERIES_RATING_POINTS = "series_rating_points", *CAR_COG = "carCog", *USER_XP = "userXp",
                            *TOURNAMENT_POINTS = "tournament_points", *GARAGE_COG = "garageCog";
}

// What the game knows about a leaderboard of the season: its row in SeasonBoards.cpp.
struct SeasonBoard {
    EnumLeadersTab tab;
    const char* name;  // in the log
    std::string (*id)(int season);
    const char* rewards;   // of its SeasonRewardsConfig
    const char* title;     // text key
    const char* resource;  // whose picture stands beside the value; none: a rating's
    bool hasDetails;       // an entry tells about the player's best car, and it can be looked at
    int (*value)(const UserData& user);
    bool UserData::* isChanged;  // since the last upload
    List<int> SeasonRecordsData::* participated;
};

// Five leaderboards, open from the beginning of a season to its end. Whoever has an entry is paid by his last place.
namespace SeasonBoards {

std::span<const SeasonBoard> All();  // in the order of their tabs
const SeasonBoard& Of(EnumLeadersTab tab);

Ptr<CarData> BestCar(const UserData& user);  // none without a car; among equals the first

List<int> Finished(const SeasonBoard& board);  // seasons whose prize waits
int CountPrizes();                             // boards on which one waits

const List<int>& Ranges();                                                // last places that are paid alike
const List<std::string>& PrizesFor(const SeasonBoard& board, int place);  // resource texts

}  // namespace SeasonBoards

}  // namespace Game
