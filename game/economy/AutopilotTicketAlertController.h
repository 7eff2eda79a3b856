#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/ui/DialogController.h"

namespace Game {

class AutopilotTicketAlertContext : public Context {
public:
    Property<Ptr<Sprite>> AutopilotImg;
    Property<std::string> AmountOne, AmountPack, AmountAds;
    Property<std::string> PriceOne, PricePack;       // gold
    Property<bool> IsActiveBuyOne, IsActiveBuyPack;  // he has as much
    Property<bool> IsVideoThere;
    void UpdateContext();
    int priceTo1 = 0, pack = 0, priceToPack = 0, countForAds = 0;
    TYPE_OF(AutopilotTicketAlertContext, Context)
};

// Sells tickets for automatic races: one, a pack for less, or some for a video.
class AutopilotTicketAlertController : public DialogController {
public:
    void OnClickToBuyX1() { Buy(1, context->priceTo1); }
    void OnClickToBuyXPack() { Buy(context->pack, context->priceToPack); }
    Task<> OnClickToShowAdvt();
    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(AutopilotTicketAlertController, DialogController)

private:
    void Buy(int tickets, int gold);
    void UpdateContext() { context->UpdateContext(); }
    Ptr<AutopilotTicketAlertContext> context;
};

}  // namespace Game
