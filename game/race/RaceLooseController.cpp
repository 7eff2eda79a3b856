#include "game/race/RaceLooseController.h"

#include <algorithm>
#include <cmath>

#include "game/car/CarControl.h"
#include "game/car/CarRenders.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceHudController.h"
#include "game/race/RaceTexts.h"
#include "game/race/RetryAlertController.h"
#include "game/rules/CarHelp.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/TestDrives.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RaceLooseController)
HANDLERS(RaceLooseController, Retry, Next, OnClickNextRaceHandler, OnClickNext, OfferRetry, OnClickReturnToSection,
         OnClickToGarage)

namespace {

// The hub takes no more than he has.
int ChangeOf(const char* points, int booked) {
    return std::max(booked, -UserProfileExtensions::GetResource(User(), points));
}

}  // namespace

void RaceLooseController::OnCreated() {
    RaceResultController::OnCreated();
    RaceRun* race = RaceRun::Current();
    if (!race || !race->Player()) return;  // one that drove itself
    context->IsFalseStart = race->Player()->controlComp->isFalseStart;
    context->IsTutorial = race->Description().IsTutorialEnabled;
}

void RaceLooseController::Initialize(const Ptr<RaceData>& race, const List<Ptr<Car>>& cars, const RaceFigures& figures,
                                     const Booked& prizes) {
    booked = prizes;
    origin = race->Origin;
    const RaceKind& kind = RaceKinds::Of(origin);
    context->IsSeries = kind.hasNext;
    context->IsCareer = origin == RaceOrigin::Career;
    context->IsOther = !context->IsSeries && !context->IsCareer;
    context->IsStreakAtStake = kind.canRetry && booked.winsBefore > 0;
    context->IsRetryFree = kind.canRetry && booked.winsBefore == 0;
    context->IsRetryForTicket = origin == RaceOrigin::TestDrive && TestDrives::CanStart();
    context->IsCanUpgradeCar = CanUpgradeActiveCar();
    FillRows(*race, cars);
    const bool isCounted = race->Type != RaceType::Brake && !context->IsFalseStart;
    context->Details = RaceTexts::ToLocalizationGoal(*race) + (isCounted ? Progress(*race) : "");
    context->Reason = Reason(figures);
    FitTable();
    Appear();
}
void RaceLooseController::Explain(const std::string& key) {
    context->Details = context->Details.Get() + "\n" + LocalizationManager::Get(key);
}
void RaceLooseController::Remark(const std::string& key) {
    context->Reason = LocalizationManager::Get(key);
    FitTable();
}
void RaceLooseController::InitializeAuto(int rating) {
    using ResourceIdConstants::LEAGUE_RATING_POINTS;
    context->IsAutorace = true;
    if (int change = ChangeOf(LEAGUE_RATING_POINTS, rating))
        context->Details = LocalizationManager::Get(LEAGUE_RATING_POINTS) + ": " + Format("{0:+}", change);
    context->CarImage = CarRenders::GetCarRender(UserProfileExtensions::GetActiveCar(User()));
    context->IsCanUpgradeCar = CanUpgradeActiveCar();
    Appear();
}

std::string RaceLooseController::Progress(const RaceData& race) const {
    auto* controller = RaceController::Instance();
    const CarControl& player = *controller->PlayerCar()->controlComp;
    const RaceGoalType goal = race.Goal.Type;
    if (goal == RaceGoalType::TimeLimit || goal == RaceGoalType::Parrot) {
        const char* why = goal == RaceGoalType::TimeLimit ? "race_time_is_up" : "race_trigger_missed";
        return player.isFinished ? "\n" + LocalizationManager::Get(why) : "";
    }
    auto count = controller->CountGoal(player);
    if (!count) return Format(" {0}/{1}", OwnPlace(), items.Count());
    if (goal == RaceGoalType::LimitDamage) return Format(" {0:0}", count->asked);
    // Cut, not rounded: 1199.7 of 1200 metres aren't enough.
    return Format(" {0:0}/{1:0}",
                  std::trunc(count->isOfDrift ? count->reached : std::min(count->reached, count->asked)), count->asked);
}
std::string RaceLooseController::Reason(const RaceFigures& figures) const {
    if (context->IsFalseStart) return LocalizationManager::Get("why_lost_start");
    if (!RaceRun::Current()->Player()->controlComp->isFinished) return LocalizationManager::Get("race_left");
    const RaceData& description = RaceRun::Current()->Description();
    if (description.Type == RaceType::Brake) return "";
    if (description.Goal.Type == RaceGoalType::TimeLimit) {
        constexpr int Most = 99;  // it has rolled on since
        int percent = static_cast<int>(100 * RaceHudController::ProgressOf(*RaceRun::Current()->Player()->controlComp));
        return LocalizationManager::Get("why_lost_time", std::clamp(percent, 0, Most));
    }
    if (description.Type == RaceType::Drift && figures.driftMetres == 0)
        return LocalizationManager::Get("why_lost_no_drift");
    if (description.Goal.Type != RaceGoalType::FinishFirst) {  // the goal says why; this how
        std::string how = RaceTexts::ToLocalizationDescription(description.Goal.Type);
        return how == "-" ? "" : how;
    }
    return RaceTexts::WhyLost(figures, HelpAfterDefeat(description, figures));
}
int RaceLooseController::OwnPlace() const {
    auto row = std::ranges::find_if(items, [](auto& item) { return item->IsPlayer.Get(); });
    return static_cast<int>(row - items.begin()) + 1;
}

std::string RaceLooseController::Score(const RaceGoal& goal, const CarControl& car) const {
    auto count = RaceController::Instance()->CountGoal(car);
    return count && count->isOfDrift ? RaceTexts::ToDriftScore(goal.Type, count->reached) : "";
}

void RaceLooseController::FinishRow(RaceResultItem& row, const RaceData& race, const CarControl& car) {
    bool hasTime = car.isFinished && car.finishElapsedTime > 0 && car.finishElapsedTime < CarControl::NotFinished;
    row.Time = race.Type == RaceType::Drift ? Score(race.Goal, car)
               : hasTime                    ? TimeText(car.finishElapsedTime)
                                            : std::string("-  ");
    if (race.Type == RaceType::Drift && race.Goal.Type != RaceGoalType::DriftPoints)
        row.Points = std::to_string(car.DriftingCounter());
    const bool isDuel = race.Origin == RaceOrigin::PVP;
    const char* points = isDuel ? ResourceIdConstants::PVP_POINTS : ResourceIdConstants::LEAGUE_RATING_POINTS;
    const int change = ChangeOf(points, booked.rating.value_or(0));
    if (!row.IsPlayer || !change) return;
    row.IsShowRatingPrize = true;
    row.IsShowCupImage = !isDuel;
    row.RatingPrize = Format("{0:+}", change);
}

// --------------------------------------------------------------------------------------------------------- the ways on

void RaceLooseController::Retry() {
    User().RetryCurrentRace = true;
    Hide();
}
void RaceLooseController::OnClickNextRaceHandler() {
    User().RetryCurrentRace = true;  // made anew, it is the next one
    Close(true);
}

Task<> RaceLooseController::OfferRetry() {
    auto offer = UiController::Instance()->ShowDialog<RetryAlertController>("Alerts/RetryAlert");
    offer->Initialize(booked.winsBefore, origin);
    co_await offer->Wait();
    if (offer->Result) Retry();
}

Task<> RaceLooseController::OnClickReturnToSection() {
    if (!RaceController::IsRaceOf(RaceOrigin::CrowdRaces)) {
        EventManager::DispatchEvent(EventTypeConstants::MAP_KEEP_TAB_OPEN);
        Close(true);
        co_return;
    }
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
}

Task<> RaceLooseController::OnClickToGarage() {
    const std::string model = Profile().ActiveCarModel;
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(ScreenType::Garage, model, false);
}

}  // namespace Game
