#include "game/garage/TuningPrizesPanelController.h"

#include "engine/scene/Template.h"
#include "game/data/GlobalData.h"
#include "game/rules/TuningUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(TuningPrizesPanelContext, IsShown, TuningPoints, TuningPrizes)
FIELDS(TuningPrizesPanelController, scroller)

void TuningPrizesPanelController::UpdatePrizes(const std::string& model) {
    auto context = ContextOf<TuningPrizesPanelContext>(Object());
    bool isOwn = static_cast<bool>(UserProfileExtensions::GetCar(User(), model));
    context->IsShown = isOwn;
    context->TuningPrizes.Clear();
    if (!isOwn) return;
    int points = TuningUtils::GetTuningPoints(model), next = -1;
    context->TuningPoints = points;
    for (auto& stage : GlobalData::Configurations->CarTuningRewards) {
        auto item = New<MilestoneContext>();
        std::string vip = stage->index < 2 ? "" : stage->prizeVip;  // everybody begins at the first one
        item->Show(TuningUtils::GetPrize(model, stage->index), vip);
        item->Points = std::to_string(stage->tuningPointsMin);
        item->IsClaimed = points >= stage->tuningPointsMin;
        item->HasVip = !vip.empty();
        if (!item->IsClaimed && next < 0) next = context->TuningPrizes.Count();
        context->TuningPrizes.Add(item);
    }
    if (next < 0) next = context->TuningPrizes.Count() - 1;  // all are reached
    if (next >= 0) context->TuningPrizes[next]->IsNext = true;
    StopAllTasks();
    StartTask(ScrollTo(next));
}

Task<> TuningPrizesPanelController::ScrollTo(int index) {
    co_await EndOfFrame();
    auto context = ContextOf<TuningPrizesPanelContext>(Object());
    if (index < 0 || index >= context->TuningPrizes.Count()) co_return;
    if (SceneObject* shown = scroller->FindInChildren<Rows>()->ObjectOf(*context->TuningPrizes[index]))
        scroller->Centre(RectTransform::Of(*shown));
}

}  // namespace Game
