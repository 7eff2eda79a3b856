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
        if (stage->index < 2) continue;  // where everybody begins
        auto item = New<MilestoneContext>();
        item->Show(TuningUtils::GetPrize(model, stage->index), stage->prizeVip);
        item->Points = std::to_string(stage->tuningPointsMin);
        item->IsClaimed = points >= stage->tuningPointsMin;
        item->IsNext = !item->IsClaimed && next < 0;
        item->HasVip = !stage->prizeVip.empty();
        if (item->IsNext) next = context->TuningPrizes.Count();
        context->TuningPrizes.Add(item);
    }
    StopAllTasks();
    StartTask(ScrollTo(next < 0 ? context->TuningPrizes.Count() - 1 : next));
}

Task<> TuningPrizesPanelController::ScrollTo(int index) {
    co_await EndOfFrame();
    auto context = ContextOf<TuningPrizesPanelContext>(Object());
    if (index < 0 || index >= context->TuningPrizes.Count()) co_return;
    if (SceneObject* shown = scroller->FindInChildren<Rows>()->ObjectOf(*context->TuningPrizes[index]))
        scroller->Reveal(RectTransform::Of(*shown));
}

}  // namespace Game
