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

constexpr int Proven = 3;  // wins in a row, after which neither a league nor a slow car makes it easier

const SeriesBotsConfig& StepAt(int wins) {
    const auto& all = GlobalData::Configurations->SeriesBots;
    Ptr<SeriesBotsConfig> step = First(all, [&](auto& bots) { return bots.id == wins + 1; });
    return step ? *step : *all.back();
}

// A rival begins with the figures of the player's car. If he took all of his league's, whoever has a new car would win
// nearly all races, and hardly one with the car before; so he goes only a part of the way there.
void FollowLeague(RaceMemberParameters& rival, int wins) {
    using P = RaceMemberParameters;
    const P own = rival;
    rival.ModifyByLeague(*LeagueUtils::GetCurrentLeague(), LeagueUtils::GetGrowth());
    for (auto value : {&P::Power, &P::Nitro, &P::Weight, &P::Grip, &P::Gearbox, &P::SpeedMax, &P::NitroMaxTime})
        rival.*value = std::lerp(own.*value, rival.*value, LeagueShare);
    if (wins < Proven) return;
    for (auto value : {&P::Power, &P::Nitro, &P::SpeedMax}) rival.*value = std::max(rival.*value, own.*value);
}

float StrengthOf(const RaceMemberParameters& car) { return car.Power / car.Weight; }  // horsepower for each kilogram

// In races that begin with the gears no rival ever shifts late. The stronger a car, the more that costs the player.
float ShareOfShifting(const RaceMemberParameters& own) {
    constexpr float Beginners = 0.8f, Weak = 0.2f, Usual = 0.27f, Strong = 0.42f, Bend = 0.3f;
    return Lerp(Beginners, std::pow(Usual / Clamp(StrengthOf(own), Weak, Strong), Bend), GetDemand(own));
}

// By how much rivals are quicker in this kind of race after so many wins.
float QuickerIn(RaceOrigin origin, int wins, const RaceMemberParameters& own) {
    const float toBeginners = wins < Proven ? -0.03f : 0.03f;
    auto column = RaceKinds::Of(origin).quicker;
    if (!column) return 0;
    // The strongest cars are soon through: there is less time to catch those who start ahead, as in street races.
    constexpr float Strong = 0.45f, Strongest = 0.55f;
    const float hurry = InverseLerp(Strong, Strongest, StrengthOf(own));
    return Lerp(toBeginners, StepAt(wins).*column, GetDemand(own)) +
           (origin == RaceOrigin::CrowdRaces ? -0.04f : 0.02f) * hurry;
}

// Each kind is another match for the same cars: how many rivals there are, how far ahead they start, what decides it.
void ShapeFor(RaceOrigin origin, int wins, const RaceMemberParameters& own, RaceMemberParameters& rival) {
    const SeriesBotsConfig& step = StepAt(wins);
    const bool isDrag = origin == RaceOrigin::DragRacers && !step.drag.empty();
    // Little else than power decides a drag race, and what a streak adds elsewhere would be a wall.
    if (isDrag) rival.RandomizeCoeffs(step.drag);
    float power = isDrag ? 1 : step.seriesPower;
    if (origin == RaceOrigin::DragRacers || origin == RaceOrigin::DragNRace) power *= ShareOfShifting(own);
    rival.PowerCoeff *= power;
    rival.NitroCoeff *= power;
    rival.Quicken(QuickerIn(origin, wins, own));
}

}  // namespace

// Only who begins has such a slow car. It drives at its top speed nearly all the way, where each percent counts.
float GetDemand(const RaceMemberParameters& car) {
    constexpr float First = 44, Improved = 50;  // m/s
    return InverseLerp(First, Improved, car.SpeedMax);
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
        Tune(madeUp, *player, series->Wins, [=](auto& rival) { FollowLeague(rival, series->Wins); });
        const RaceMemberParameters own(*player);
        for (auto& rival : madeUp) ShapeFor(origin, series->Wins, own, *rival->Parameters);
    }
    SortByCog(rivals);
    botsSeries = std::move(rivals);
}

}  // namespace Game::SeriesUtils
