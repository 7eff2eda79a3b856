#include "game/economy/MarketHints.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(SuggestMarketAlertController, MarketType)
HANDLERS(SuggestMarketAlertController, OnNextBtnHandler)
FIELDS(BuyDialogContext, Price, Gold)
FIELDS(BuyDialogController)

void SuggestMarketAlertController::OnNextBtnHandler() {
    EventManager::DispatchEvent(NavigationPanelMarketEvent(MarketType));
    Close(false);
}

void BuyDialogController::Initialize(int price) {
    auto context = ContextOf<BuyDialogContext>(Object());
    context->Price = price;
    context->Gold = Profile().GetResource("gold");
}

}  // namespace Game
