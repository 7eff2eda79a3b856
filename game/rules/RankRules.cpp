#include "game/rules/RankRules.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::RankRules {

namespace {

const List<Ptr<Rank>>& Ranks() { return GlobalData::Configurations->CarRacingRewards; }

Ptr<SeriesCarRewardData> RecordOf(const CarData& car) {
    return First(Profile().SeriesCarRewards, [&](auto& record) { return record.CarModel == car.Model; });
}

int PointsBefore(const Rank& rank) { return rank.index < 2 ? 0 : Ranks()[rank.index - 2]->racingPointsMin; }

}  // namespace

const Rank& Reached(int points) {
    const Rank* reached = Ranks().front().Get();
    for (auto& rank : Ranks())
        if (rank->racingPointsMin <= points) reached = rank.Get();
    return *reached;
}

const Rank& Next(int points) {
    auto next = First(Ranks(), [&](auto& rank) { return rank.racingPointsMin > points; });
    return next ? *next : *Ranks().back();
}

float GetProgress(const Rank& rank, int points) {
    int from = PointsBefore(rank), way = rank.racingPointsMin - from;
    return way > 0 ? Clamp01(static_cast<float>(points - from) / static_cast<float>(way)) : 1;
}

int GetTourPoints(const CarData& car) {
    auto record = RecordOf(car);
    return record ? record->FinishCounter : 0;
}

int GetWinsLeft(const CarData& car) {
    int points = GetTourPoints(car), left = Next(points).racingPointsMin - points;
    int each = SeriesUtils::GetAdditionalRatingPoints(car.Model);
    return left <= 0 || each <= 0 ? 0 : (left + each - 1) / each;
}

std::string GetPrize(const CarData& car, const Rank& rank) {
    return SeriesUtils::GetAllRacingTourPrizes(car.Model)[rank.index - 1];
}

bool IsClaimed(const CarData& car, const Rank& rank) {
    auto record = RecordOf(car);
    return record && std::ranges::count(record->ClaimedRewards, rank.index) > 0;
}

bool CanClaim(const CarData& car, const Rank& rank, int points) {
    return rank.index > 1 && points >= rank.racingPointsMin && RecordOf(car) && !IsClaimed(car, rank);
}

int CountWaiting(const CarData& car, int points) {
    return static_cast<int>(std::ranges::count_if(Ranks(), [&](auto& rank) { return CanClaim(car, *rank, points); }));
}
int CountWaiting(const CarData& car) { return CountWaiting(car, car.FinishCount); }

bool IsTourWaiting() {
    return std::ranges::any_of(User().Cars, [](auto& car) { return CountWaiting(*car, GetTourPoints(*car)) > 0; });
}

bool Claim(const CarData& car, const Rank& rank) {
    if (!CanClaim(car, rank, std::max(car.FinishCount, GetTourPoints(car)))) return false;
    const LeagueConfig& league = *LeagueUtils::GetCurrentLeague();
    Goods prizes = FindPrize(GetPrize(car, rank), league);
    if (!prizes) return false;
    if (UserProfileExtensions::IsSubscriptionActive(User()) && !rank.prizeVip.empty())
        prizes += FindPrize(rank.prizeVip, league);
    if (!prizes.Give([&] { RecordOf(car)->ClaimedRewards.push_back(rank.index); })) return false;
    EventManager::DispatchEvent(EventTypeConstants::CAR_RANK_UPDATED);
    return true;
}

}  // namespace Game::RankRules
