#pragma once

#include <array>
#include <initializer_list>

#include "game/rules/RaceData.h"

// Where the cars of a race start and what its rivals do: what series, tournaments and PvP have in common.
namespace Game::RaceLineUp {

constexpr const char *Lane2 = "lane_2", *Lane3 = "lane_3", *Lane4 = "lane_4";

struct Place {
    const char* lane = nullptr;
    float offset = 0;                      // ahead of the start line, as a time on the centre line
    std::array<const char*, 2> replays{};  // one of them is drawn
};
struct Grid {
    Place player;
    std::array<Place, 3> rivals;  // those without a lane stay at home
    const char* traffic = "";
    int Count() const;  // of rivals
};

std::string Lane(int number);  // 1 to 4
void Add(RaceData& race, const List<Ptr<RaceMember>>& rivals, std::initializer_list<int> chosen);
void Apply(RaceData& race, const Grid& grid);  // to the members as they are

void DriveNitroStart(RaceData& race);           // what rivals of a drag race do
void DriveLanes(RaceData& race);                // what they do among the obstacles of a drag and race
void SpreadOverLanes(RaceData& race);           // three or four cars
std::string CrowdPicture(int level);            // of the crowd at the start, by wins
std::string DragPicture(const RaceData& race);  // by the number of cars

}  // namespace Game::RaceLineUp
