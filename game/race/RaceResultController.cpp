#include "game/race/RaceResultController.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Animator.h"
#include "game/car/CarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/presentation/BlurVig.h"
#include "game/race/RaceHudController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RaceResultItem, Place, Time, Points, IsShowRatingPrize, IsShowCupImage, RatingPrize, IsShowNumber)
FIELDS(RaceResultContext, IsFalseStart, IsSeries, IsCareer, IsOther, IsTutorial, IsRetryFree, IsStreakAtStake,
       IsRetryForTicket, Title, Details, HasPlaces, Reason, Items, TableHeight, CarTitle, IsAutorace, CarImage, IsDrag,
       IsRegular, IsDebug, IsCanUpgradeCar, HasRank, RankText, RankAdded, RankProgress, RankAddedProgress)
FIELDS(RaceResultController, blurDelay)
HANDLERS(RaceResultController, AppearedHandler, HiddenHandler, OnFpsGraph)

void RaceResultController::OnCreated() {
    context = ContextOf<RaceResultContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
}

void RaceResultController::OnFpsGraph() { UiController::Instance()->ShowDialog("FpsGraph"); }

std::string RaceResultController::TimeText(float seconds) {
    return RaceHudController::Clock(seconds) + " " + LocalizationManager::Get("sec");
}

void RaceResultController::FillRows(const RaceData& race, const List<Ptr<Car>>& cars) {
    context->IsDrag =
        race.Type == RaceType::Drag || race.Type == RaceType::Drift || race.Origin == RaceOrigin::TimeTrials;
    context->IsRegular = !context->IsDrag && race.Type == RaceType::Regular;
    context->HasPlaces = !context->IsFalseStart && race.Members.size() > 1;  // alone everybody is first
    List<Ptr<Car>> order = cars;
    if (race.Type == RaceType::Drift)
        std::ranges::stable_sort(order, std::greater(), [](auto& car) { return car->controlComp->DriftingCounter(); });
    else if (race.Type != RaceType::Brake)  // who leaves sees the places that they had
        std::ranges::stable_sort(order, {}, [](auto& car) {
            const CarControl& control = *car->controlComp;
            // Before the start the player's car may stand at the far end of the road. After a false one it alone moved.
            const bool hasRaced = control.isStarted && !control.isFalseStart;
            return std::pair(control.finishElapsedTime, hasRaced ? -control.trackProgressTime : 0);
        });

    for (auto& car : order) {
        auto member = First(race.Members, [&](auto& entry) { return entry.CarData == car->carData; });
        auto row = New<RaceResultItem>();
        row->Show(*member, race);
        row->IsShowCOG = race.Type != RaceType::Drift;
        row->Place = std::to_string(items.Count() + 1);
        row->IsShowNumber = context->HasPlaces;
        FinishRow(*row, race, *car->controlComp);
        items.push_back(row);
        if (row->IsShowCOG || !row->Points.Get().empty())
            context->CarTitle = LocalizationManager::Get(row->IsShowCOG ? "result_car" : "result_points");
    }
}

void RaceResultController::FitTable() {
    constexpr float Head = 34, Row = 48, Foot = 8, Sentence = 36, Most = 286;  // as in its document
    const float rows = Row * static_cast<float>(items.Count());
    context->TableHeight = std::min(Most, Head + rows + Foot + (context->Reason.Get().empty() ? 0 : Sentence));
}

void RaceResultController::Appear() { Object().Get<Animator>().Play("appear"); }
void RaceResultController::Hide() { Object().Get<Animator>().Play("hide"); }

void RaceResultController::AppearedHandler() {
    StartTask(ShowRows());
    StartTask(BlurBackground());
}
Task<> RaceResultController::ShowRows() {
    for (size_t i = 0; i < items.size(); ++i) {
        if (context->IsFalseStart) items[i]->Place = items[i]->Time = std::string();
        context->Items.Add(items[i]);
        co_await RealSeconds(0.25f);
    }
}
Task<> RaceResultController::BlurBackground() {
    constexpr float Duration = 0.5f, Vignette = 0.2f;
    if (blurDelay > 0) co_await RealSeconds(blurDelay);
    auto* camera = Camera::Main();
    if (!camera) co_return;
    Ref<BlurVig> blur = BlurVig::Of(*camera);
    for (float share = 0; blur; share = std::min(1.f, share + Time::RealDelta() / Duration)) {
        blur->vignette = Vignette * share;
        blur->SetBlurSize(share);
        if (share >= 1) break;
        co_await NextFrame();
    }
}

}  // namespace Game
