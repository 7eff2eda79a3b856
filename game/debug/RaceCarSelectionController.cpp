#include "game/debug/RaceCarSelectionController.h"

#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"

namespace Game {

FIELDS(RaceCarSelectionContext, Items)
FIELDS(RaceCarSelectionController, list)
HANDLERS(RaceCarSelectionController, OnRunBtnHandler)

void RaceCarSelectionController::Initialize(const CarFilter& asked) {
    context = ContextOf<RaceCarSelectionContext>(Object());
    filter = asked;
    DisplayCars();
}

// The strongest own car is chosen at first.
void RaceCarSelectionController::DisplayCars() {
    context->Items.Clear();
    Ptr<CarContext> best;
    int bestIndex = 0;
    for (auto& car : GlobalData::Configurations->Cars) {
        if (!car->active || !Extensions::Contains(filter.models, car->id)) continue;
        auto item = New<CarContext>(*CarContextManager::Instance()->GetCarGlobal(car->id));
        item->IsLeagueLocked = item->IsLeagueLocked || item->Cog < filter.techDemand;
        item->CarSelected = [this](CarContext& chosen) { OnCarSelected(chosen); };
        if (!item->IsLeagueLocked && item->IsClaimed && (!best || best->Cog < item->Cog)) {
            best = item;
            bestIndex = context->Items.Count();
        }
        context->Items.Add(item);
    }
    if (best) OnCarSelected(*best);
    StartTask(Extensions::ScrollToElementNextFrame(list, bestIndex + 1, context->Items.Count()));
}

void RaceCarSelectionController::OnCarSelected(CarContext& chosen) {
    if (!chosen.IsClaimed) return;
    Selected = chosen.Source->id;
    for (auto& item : context->Items) item->IsSelected = item.Get() == &chosen;
}

}  // namespace Game
