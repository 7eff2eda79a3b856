#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "game/data/GlobalData.h"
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

const SeriesBotsConfig& StepAt(int wins) {
    const auto& all = GlobalData::Configurations->SeriesBots;
    Ptr<SeriesBotsConfig> step = First(all, [&](auto& bots) { return bots.id == wins + 1; });
    return step ? *step : *all.back();
}

// Rivals grow towards the next league. The last one has none: there they stay as it begins.
void FollowLeague(RaceMemberParameters& rival) {
    const Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    const int rating = LeagueUtils::Rating();
    const bool isLast = LeagueUtils::GetNextLeague(rating) == league;
    rival.ModifyByLeague(*league, isLast ? 0 : LeagueUtils::GetProgress(rating));
}

List<Ptr<RaceMember>> FillUp(List<Ptr<RaceMember>> rivals) {
    CarBuilding::ClearRivalsTempData(User());
    while (rivals.Count() < botsCount) rivals.push_back(GenerateRival(rivals));
    return rivals;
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
    Log::Info("Rivals:" + cogs);
}

void GenerateSeriesRivals(const Ptr<CarData>& player, RaceOrigin origin) {
    List<Ptr<RaceMember>> rivals = FillUp({});
    for (auto& rival : rivals) {
        rival->CarData->Nickname = rival->Info->Nickname;
        CarDataExtensions::FixNickname(*rival->CarData);
    }
    // In a drift train all drive the player's car in the end.
    const SeriesProgressData* series = GetProgress(origin);
    if (series && origin != RaceOrigin::DriftTrains) Tune(rivals, *player, series->Wins, FollowLeague);
    SortByCog(rivals);
    botsSeries = std::move(rivals);
}

void GenerateSeriesRivalsOnline(const List<Ptr<RaceMember>>& players) {
    List<Ptr<RaceMember>> rivals = FillUp(players);
    SortByCog(rivals);
    botsSeries = std::move(rivals);
}

}  // namespace Game::SeriesUtils
