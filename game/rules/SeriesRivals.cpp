#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceData.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/SeriesUtils.h"

// Who the player meets in the races of a series.
namespace Game::SeriesUtils {

namespace {

List<Ptr<RaceMember>> botsSeries;

const SeriesBotsConfig& StepAt(int wins) {
    const auto& all = GlobalData::Configurations->SeriesBots;
    Ptr<SeriesBotsConfig> step = First(all, [&](auto& bots) { return bots.id == wins + 1; });
    return step ? *step : *all.back();
}

// A rival begins with the figures of the player's car and goes a part of the way to those of the league: whoever gets a
// better car gains by it, and yet neither wins nor loses every race with it. A league that is behind his car holds
// rivals back only a little, or he wouldn't have to drive.
void FollowLeague(RaceMemberParameters& rival) {
    using P = RaceMemberParameters;
    constexpr float ShareBehind = 0.1f;
    const P own = rival;
    P league = rival;
    league.ModifyByLeague(*LeagueUtils::GetCurrentLeague(), LeagueUtils::GetGrowth());
    for (auto value : {&P::Power, &P::Nitro, &P::Weight, &P::Grip, &P::Gearbox, &P::SpeedMax, &P::NitroMaxTime})
        rival.*value = std::lerp(own.*value, league.*value, LeagueShare);
    for (auto value : {&P::Power, &P::Nitro, &P::SpeedMax})
        rival.*value = std::max(rival.*value, std::lerp(own.*value, league.*value, ShareBehind));
}

// By how much rivals are quicker in this kind of race after so many wins.
float QuickerIn(RaceOrigin origin, int wins) {
    auto column = RaceKinds::Of(origin).quicker;
    if (!column) return 0;
    constexpr float InSlowCars = -0.03f;
    return Lerp(InSlowCars, StepAt(wins).*column, GetDemand());
}

// Each kind is another match for the same cars: how many rivals there are, how far ahead they start, what decides it.
void ShapeFor(RaceOrigin origin, int wins, RaceMemberParameters& rival) {
    const SeriesBotsConfig& step = StepAt(wins);
    const bool isDrag = origin == RaceOrigin::DragRacers && !step.drag.empty();
    // Little else than power decides a drag race, and what a streak adds elsewhere would be a wall.
    if (isDrag) rival.RandomizeCoeffs(step.drag);
    const float power = isDrag ? 1 : step.seriesPower;
    rival.PowerCoeff *= power;
    rival.NitroCoeff *= power;
    rival.Quicken(QuickerIn(origin, wins) + GetForm(origin));
}

}  // namespace

// No table fits every car and every driver. So rivals learn from how the player's races end.
float GetForm(RaceOrigin series) {
    constexpr float Step = 0.015f;
    const SeriesProgressData* progress = GetProgress(series);
    return progress ? Step * static_cast<float>(progress->Form) : 0;
}

// Slow cars drive at their top speed nearly all the way, where each percent counts. It goes by the league: if it went
// by the player's car, a better one could make races harder.
float GetDemand() {
    constexpr float Slow = 44, Usual = 54;  // m/s
    return InverseLerp(Slow, Usual, LeagueUtils::GetNow(LeagueUtils::GetCurrentLeague()->maxSpeed));
}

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
        Tune(madeUp, *player, series->Wins, FollowLeague);
        for (auto& rival : madeUp) ShapeFor(origin, series->Wins, *rival->Parameters);
    }
    SortByCog(rivals);
    botsSeries = std::move(rivals);
}

}  // namespace Game::SeriesUtils
