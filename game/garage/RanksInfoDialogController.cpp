#include "game/garage/RanksInfoDialogController.h"

#include "engine/core/Format.h"
#include "game/car/CarRenders.h"
#include "game/data/GlobalData.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/RankRules.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(RanksInfoDialogContext, IsTour, CarImage, CarName, RankText, CurrentPoints, TourTitle, TourTimer, NeedWinsInfo,
       AdditionalRating, Ranks)
FIELDS(RanksInfoDialogController, scroller, speedProgressAnimation)
HANDLERS(RanksInfoDialogController, ShowTour)

static std::string DayText(DateTime utc) {
    auto day = utc.Calendar();
    return Format("{0:D2}.{1:D2}", day.day, day.month);
}

static std::string TimerText(TimeSpan left) {
    int seconds = static_cast<int>(left.TotalSeconds()), hours = seconds / 3600;
    if (hours >= 24) return LocalizationManager::Get("series_season_timer", hours / 24, hours % 24);
    return hours > 0 ? TimeUtils::ToLowString(left)
                     : LocalizationManager::Get("series_season_timer2", seconds / 60, seconds % 60);
}

void RanksInfoDialogController::Initialize(const Ptr<CarData>& car) {
    context = ContextOf<RanksInfoDialogContext>(Object());
    carData = car;
    context->CarImage = CarRenders::GetCarRender(car);
    context->CarName = LocalizationManager::Get(car->Model);
    UpdateTimer();
    StartTask(ScrollToNext());
}

void RanksInfoDialogController::OnEnabled() { InvokeRepeating(&RanksInfoDialogController::UpdateTimer, 1, 1); }

void RanksInfoDialogController::ShowTour(bool isShown) {
    if (!context) return;
    filling.Stop();
    context->IsTour = isShown;
    Fill();
    StartTask(ScrollToNext());
    if (isShown) filling = StartTask(FillBars());
}

void RanksInfoDialogController::UpdateTimer() {
    if (!context) return;
    DateTime start = SeriesUtils::GetCurrentSeasonStartTime(), end = SeriesUtils::GetCurrentSeasonEndTime();
    context->TourTimer = TimerText(end - GameDateTime::UtcNow());
    context->TourTitle = Format("{0} {1}–{2}", LocalizationManager::Get("racing_tour"), DayText(start), DayText(end));
    Fill();  // the VIP status ends by itself, and its prizes with it
}

int RanksInfoDialogController::Points() const {
    return context->IsTour ? RankRules::GetTourPoints(*carData) : carData->FinishCount;
}

void RanksInfoDialogController::Fill() {
    int points = Points(), wins = RankRules::GetWinsLeft(*carData);
    const auto& ranks = GlobalData::Configurations->CarRacingRewards;
    const RankRules::Rank& next = RankRules::Next(points);
    context->RankText = std::to_string(RankRules::Reached(points).index);
    context->CurrentPoints = std::to_string(points);
    context->AdditionalRating = Format("{0:+}", SeriesUtils::GetAdditionalRatingPoints(carData->Model));
    context->NeedWinsInfo = points >= ranks.back()->racingPointsMin ? LocalizationManager::Get("tour_wins_max")
                            : wins > 0 ? Format("{0} {1}", LocalizationManager::Get("tour_wins_info"), wins)
                                       : "";
    for (int i = 1; i < ranks.Count(); ++i) {
        const RankRules::Rank& rank = *ranks[i];
        bool isNew = i > context->Ranks.Count();
        if (isNew) context->Ranks.Add(New<MilestoneContext>());
        MilestoneContext& item = *context->Ranks[i - 1];
        if (isNew) item.Show(RankRules::GetPrize(*carData, rank), rank.prizeVip);
        item.HasVip = context->IsTour || UserProfileExtensions::IsSubscriptionActive(User());  // who then gets it
        item.Title = LocalizationManager::Get("rank_number", rank.index);
        item.Points = std::to_string(rank.racingPointsMin);
        if (filling.Done()) item.Progress = RankRules::GetProgress(rank, points);
        item.IsNext = &rank == &next && points < rank.racingPointsMin;
        item.IsHere = &rank == &RankRules::Next(std::max(points - 1, 0));  // one that is just reached, too
        item.IsClaimed = RankRules::IsClaimed(*carData, rank);
        item.CanClaim = RankRules::CanClaim(*carData, rank, points);
        item.Claimed = [this, i] { Claim(i); };
    }
}

void RanksInfoDialogController::Claim(int index) {
    if (RankRules::Claim(*carData, *GlobalData::Configurations->CarRacingRewards[index])) Fill();
}

Task<> RanksInfoDialogController::ScrollToNext() {
    co_await EndOfFrame();
    ShowPlace(*scroller, context->Ranks);
}

// One after another, the quicker the farther a rank lies behind.
Task<> RanksInfoDialogController::FillBars() {
    constexpr float Pause = 0.15f;  // seconds
    const int points = Points(), next = RankRules::Next(points).index;
    for (auto& item : context->Ranks) item->Progress = 0;
    co_await Seconds(Pause);
    for (int i = 0; i < context->Ranks.Count(); ++i) {
        const RankRules::Rank& rank = *GlobalData::Configurations->CarRacingRewards[i + 1];
        const float full = RankRules::GetProgress(rank, points);
        if (full <= 0) break;
        const int behind = next - rank.index;
        const float times = full < 1 ? (full > 0.5f ? 0.5f : 0.25f) : behind > 3 ? 5.f : behind > 1 ? 3.f : 1.f;
        std::function<void(float)> show = [=, this](float part) { context->Ranks[i]->Progress = part * full; };
        co_await CoroutineUtils::DoWithUpdate(full / (speedProgressAnimation * times), show);
    }
}

}  // namespace Game
