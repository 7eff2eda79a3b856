#include "game/economy/RewardsController.h"

#include "game/frame/CoroutineUtils.h"
#include "game/rules/CarUtils.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(RewardsContext, Reason, IsCareful)
HANDLERS(RewardsContext, Return, Ok)
FIELDS(RewardsController, item, itemParent)

void RewardsContext::Return() { controller->Close(false); }
void RewardsContext::Ok() { controller->Close(true); }

void RewardsController::Initialize(const List<ResourceItem>& prizes, const std::string& reason) {
    auto context = ContextOf<RewardsContext>(Object());
    context->controller = this;
    context->Reason = reason;
    context->IsCareful = !reason.empty();
    itemParent->DestroyChildren();
    for (const ResourceItem& prize : prizes) {
        Instantiate(item, itemParent.Get()).Get<ResourceContainer>().UpdateWith(prize);
        prizesList.push_back(prize.Id);
    }
}

void RewardsController::Close(bool result) {
    CoroutineUtils::Start(CarUtils::CheckBlueprintsForClaimCars(prizesList));
    DialogController::Close(result);
}

}  // namespace Game
