#include "game/race/RaceWinController.h"

#include "game/car/CarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceTexts.h"
#include "game/rules/RankRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(RaceWinController)
HANDLERS(RaceWinController, OnNextBtnHandler)

namespace {

// A brake race has no such controller, and counts nothing.
std::string Reached(const RaceGoal& goal) {
    auto* race = RaceController::IsInstantiated() ? RaceController::Instance() : nullptr;
    auto count = race ? race->CountGoal(*race->PlayerCar()->controlComp) : std::nullopt;
    if (!count || count->isOfDrift || goal.Type == RaceGoalType::Parrot) return "";
    return Format(goal.Type == RaceGoalType::LimitDamage ? " {0:0}" : " {0:0}/{0:0}", count->asked);
}

}  // namespace

void RaceWinController::Initialize(const Ptr<RaceData>& race, const List<Ptr<Car>>& cars) {
    FillRows(*race, cars);
    // A drift is won by reaching the goal, even where others have more points.
    context->Title = LocalizationManager::Get(race->Type == RaceType::Drift ? "hud_goal_reached" : "race_result_win");
    context->Details = RaceTexts::ToLocalizationGoal(*race) + Reached(race->Goal);
    ShowRank();
    FitTable();
    Appear();
}

// The points wait for the hub with the other prizes.
void RaceWinController::ShowRank() {
    const UserData& user = User();
    const auto& reserved = user.UserProfileData->ReservedPrizes;
    auto added = reserved.find(ResourceIdConstants::EXPERIENCE_CAR);
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(user);
    context->HasRank = car && added != reserved.end();
    if (!context->HasRank) return;
    int before = car->FinishCount, after = before + added->second;
    const RankRules::Rank& next = RankRules::Next(before);
    context->RankText = LocalizationManager::Get("rank_number", RankRules::Reached(after).index);
    context->RankAdded = "+" + std::to_string(added->second);
    context->RankProgress = RankRules::GetProgress(next, before);
    context->RankAddedProgress = RankRules::GetProgress(next, after);
}

void RaceWinController::FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) {
    row.Time = race.Type == RaceType::Drift
                   ? RaceTexts::ToDriftScore(RaceGoalType::DriftPoints, static_cast<float>(car.DriftingCounter()))
                   : TimeText(car.finishElapsedTime);
}

}  // namespace Game
