#include "game/competition/SeasonRewardsDialogController.h"

#include "game/frame/LocalizationManager.h"
#include "game/online/NetworkUtils.h"
#include "game/rules/PlacePrizes.h"

namespace Game {

FIELDS(SeasonRewardsContext, Title, SubTitle, Place, Result, ResultImage, HasPrizes, Prizes)
FIELDS(SeasonRewardsDialogController)
HANDLERS(SeasonRewardsDialogController, OnClickOk)

void SeasonRewardsDialogController::Initialize(const SeasonCompleteDialogData& of) {
    data = of;
    auto context = ContextOf<SeasonRewardsContext>(Object());
    context->Title = data.title.empty() ? LocalizationManager::Get("championship_result") : data.title;
    context->SubTitle = data.subTitle;
    context->Place = data.place > 0 ? std::to_string(data.place) : "-";
    context->Result = data.resultValue;
    context->ResultImage = data.resultIcon;
    context->HasPrizes = !data.prizes.empty();
    for (const ResourceItem& prize : data.prizes) context->Prizes.Add(New<ResourceContext>(prize));
}

void SeasonRewardsDialogController::OnClickOk() {
    if (!IsOpened()) return;
    PayPlacePrizes(data.prizes, data.take);
    if (NetworkUtils::HasBoards()) NetworkUtils::UpdateTopPlayerSeasonRanks();
    Close(true);
}

}  // namespace Game
