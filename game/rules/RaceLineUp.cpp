#include "game/rules/RaceLineUp.h"

#include <algorithm>

#include "game/frame/Extensions.h"

namespace Game::RaceLineUp {

namespace {

std::string Draw(const std::array<const char*, 2>& replays) {
    return replays[1] ? Extensions::GetRandom(List<std::string>{replays[0], replays[1]}) : replays[0];
}

}  // namespace

int Grid::Count() const {
    return static_cast<int>(std::ranges::count_if(rivals, [](auto& place) { return place.lane != nullptr; }));
}

std::string Lane(int number) { return "lane_" + std::to_string(number); }

void Add(RaceData& race, const List<Ptr<RaceMember>>& rivals, std::initializer_list<int> chosen) {
    for (int rival : chosen) race.Members.push_back(rivals[rival]);
}

void Apply(RaceData& race, const Grid& grid) {
    Ptr<RaceMember> player = race.PlayerMember();
    player->TrajectoryId = grid.player.lane;
    player->TimeOffset = grid.player.offset;
    List<Ptr<RaceMember>> bots = race.BotMembers();
    for (int i = 0; i < bots.Count(); ++i) {
        const Place& place = grid.rivals.at(i);
        bots[i]->TrajectoryId = place.lane;
        bots[i]->TimeOffset = place.offset;
        bots[i]->Replay = Draw(place.replays);
    }
    race.Track->TrafficSet = grid.traffic;
}

void DriveNitroStart(RaceData& race) {
    for (auto& bot : race.BotMembers())
        bot->Replay = Extensions::GetRandom(List<std::string>{"nitro_01", "nitro_02", "nitro_03"});
}

void DriveLanes(RaceData& race) {
    for (auto& bot : race.BotMembers()) bot->Replay = bot->TrajectoryId + "_race_01";
}

void SpreadOverLanes(RaceData& race) {
    List<Ptr<RaceMember>> bots = race.BotMembers();
    int lane = Extensions::GetRandom(List<int>{1, 2, 3, 4});
    race.PlayerMember()->TimeOffset = 0;
    race.PlayerMember()->TrajectoryId = Lane(lane);
    if (bots.Count() == 2) {
        bool isOutside = lane == 1 || lane == 4;
        bots[0]->TrajectoryId = isOutside || lane == 3 ? Lane2 : Lane3;
        bots[1]->TrajectoryId = isOutside ? Lane3 : Lane(Extensions::GetRandom(List<int>{1, 4}));
    } else
        for (auto& bot : bots) bot->TrajectoryId = Lane(lane = lane % 4 + 1);
}

std::string CrowdPicture(int level) {
    if (level < 2) return level == 0 ? "CrowdRaces2" : "CrowdRaces3";
    return level <= 6 && level % 2 == 0 ? "CrowdRaces4" : "CrowdRaces5";
}

std::string DragPicture(const RaceData& race) { return "DragRacers" + std::to_string(race.Members.Count()); }

}  // namespace Game::RaceLineUp
