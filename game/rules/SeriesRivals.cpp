#include <algorithm>
#include <numeric>
#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceData.h"
#include "game/rules/SeriesUtils.h"

// Who the player meets in the races of a series.
namespace Game::SeriesUtils {

namespace {

List<Ptr<RaceMember>> botsSeries;

// As a league goes on its rivals grow. The last one has no end to grow towards: its rivals stay as they begin.
void Grow(RaceMemberParameters& rival, RaceOrigin origin) {
    constexpr int FirstGhosts = 1;        // the league in which ghost runs open
    constexpr float GhostsAhead = 0.35f;  // of the way through the next one
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    Ptr<LeagueConfig> next = LeagueUtils::GetNextLeague(LeagueUtils::Rating());
    // Nobody gets in the way of a ghost run, and the first ghosts would be left behind: they come from the next league.
    if (origin == RaceOrigin::GhostRaces && league->index == FirstGhosts)
        rival.ModifyByLeague(*next, GhostsAhead);
    else
        rival.ModifyByLeague(*league, next == league ? 0 : LeagueUtils::GetProgress(LeagueUtils::Rating()));
}

const SeriesBotsConfig& StepAt(int wins) {
    const auto& all = GlobalData::Configurations->SeriesBots;
    Ptr<SeriesBotsConfig> step = First(all, [&](auto& bots) { return bots.id == wins + 1; });
    return step ? *step : *all.back();
}

// Little else than power decides a drag race. Beside his league's rivals a player would win all of them with one car
// and none with the next, and what a streak adds elsewhere would be a wall. So they come halfway towards his own car,
// and have coefficients for this.
void ShapeForDrag(const List<Ptr<RaceMember>>& rivals, const CarData& player, int wins) {
    using P = RaceMemberParameters;
    const List<float>& coeffs = StepAt(wins).drag;
    if (coeffs.empty()) return;  // in the rules of an older server
    const P own(player);
    for (auto& rival : rivals) {
        for (auto value : {&P::Power, &P::Nitro, &P::Weight, &P::Grip, &P::Gearbox, &P::SpeedMax, &P::NitroMaxTime})
            (*rival->Parameters).*value = std::midpoint((*rival->Parameters).*value, own.*value);
        rival->Parameters->RandomizeCoeffs(coeffs);
    }
}

// Whoever brings his first supercar to a league of slower cars would win there without touching anything. So the rivals
// drive nearly as fast as the player can.
void KeepUp(const List<Ptr<RaceMember>>& rivals, const CarData& player) {
    constexpr float Ahead = 1.04f;  // of the rivals' top speed, at most
    const float least = RaceMemberParameters(player).SpeedMax / Ahead;
    for (auto& rival : rivals) rival->Parameters->SpeedMax = std::max(rival->Parameters->SpeedMax, least);
}

}  // namespace

List<Ptr<RaceMember>> HandOutRivals() { return std::exchange(botsSeries, {}); }

Ptr<RaceMember> GenerateRival(const List<Ptr<RaceMember>>& others) {
    const std::string& active = Profile().ActiveCarModel;
    auto free = Where(GlobalData::Configurations->Cars, [&](auto& car) {
        bool isTaken = First(others, [&](auto& other) { return other.CarData->Model == car.id; }) != nullptr;
        return car.active > 0 && car.id != active && !isTaken;
    });
    return RaceMember::Make(CarUtils::GenerateCar(*Extensions::GetRandom(free)), RaceMemberType::Bot);
}

void Tune(const List<Ptr<RaceMember>>& rivals, const CarData& player, int wins,
          const std::function<void(RaceMemberParameters&)>& shape) {
    const SeriesBotsConfig& step = StepAt(wins);
    for (int i = 0; i < rivals.Count(); ++i) {
        rivals[i]->Parameters = New<RaceMemberParameters>(player);
        shape(*rivals[i]->Parameters);
        rivals[i]->Parameters->RandomizeCoeffs(i == 0 ? step.rival1 : i == 1 ? step.rival2 : step.rival3);
    }
}

void SortByCog(List<Ptr<RaceMember>>& rivals) {
    std::ranges::stable_sort(rivals, {}, [](auto& rival) { return rival->GetCog(); });
    std::string cogs;
    for (auto& rival : rivals) cogs += " " + std::to_string(rival->GetCog());
    Console::Log("Rivals:" + cogs, ConsoleChannelType::Debug);
}

void GenerateSeriesRivals(const Ptr<CarData>& player, RaceOrigin origin, List<Ptr<RaceMember>> rivals) {
    CarBuilding::ClearRivalsTempData(User());
    List<Ptr<RaceMember>> madeUp;
    while (rivals.Count() < botsCount) {
        Ptr<RaceMember> rival = GenerateRival(rivals);
        rival->CarData->Nickname = rival->Info->Nickname;
        CarDataExtensions::FixNickname(*rival->CarData);
        rivals.push_back(rival);
        madeUp.push_back(rival);
    }
    // In a drift train all drive the player's car in the end.
    const SeriesProgressData* series = GetProgress(origin);
    if (series && origin != RaceOrigin::DriftTrains) {
        Tune(madeUp, *player, series->Wins, [=](auto& rival) { Grow(rival, origin); });
        if (origin == RaceOrigin::DragRacers)
            ShapeForDrag(madeUp, *player, series->Wins);
        else
            KeepUp(madeUp, *player);
    }
    SortByCog(rivals);
    botsSeries = std::move(rivals);
}

}  // namespace Game::SeriesUtils
