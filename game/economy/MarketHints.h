#pragma once

#include "engine/scene/Context.h"
#include "game/economy/MarketController.h"
#include "game/ui/DialogController.h"

namespace Game {

// Sends the player to a section of the market.
class SuggestMarketAlertController : public DialogController {
public:
    MarketControllerTab MarketType = MarketControllerTab::Crates;
    void OnNextBtnHandler();
    TYPE_OF(SuggestMarketAlertController, DialogController)
};

class BuyDialogContext : public Context {
public:
    Property<int> Price, Gold;
    TYPE_OF(BuyDialogContext, Context)
};

// What something costs, and what the player has.
class BuyDialogController : public DialogController {
public:
    void Initialize(int price);
    TYPE_OF(BuyDialogController, DialogController)
};

}  // namespace Game
