#include "game/economy/AutopilotTicketAlertController.h"

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/online/AdsAlertController.h"
#include "game/online/OutsideServices.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(AutopilotTicketAlertContext, AutopilotImg, AmountOne, AmountPack, AmountAds, PriceOne, PricePack, IsActiveBuyOne,
       IsActiveBuyPack, IsVideoThere)
FIELDS(AutopilotTicketAlertController)
HANDLERS(AutopilotTicketAlertController, OnClickToBuyX1, OnClickToBuyXPack, OnClickToShowAdvt)

using ResourceIdConstants::AUTOPILOT_TICKET;
using ResourceIdConstants::GOLD;

void AutopilotTicketAlertContext::UpdateContext() {
    constexpr int Usual = 10;  // gold
    auto ticket = ConfigurationsExtensions::GetConfiguration(ResourceItem(AUTOPILOT_TICKET, 1));
    int discount = ConfigurationsExtensions::GetConstantInt("discountPackForAlertDialog");
    pack = ConfigurationsExtensions::GetConstantInt("resourcesPackForAlertDialog");
    countForAds = ConfigurationsExtensions::GetConstantInt("advtAutopilotPerView");
    List<ResourceItem> price = ConfigurationsUtils::ParsePrice({ticket->price}, 0);
    priceTo1 = price.empty() ? Usual : price[0].Amount;
    priceToPack = priceTo1 * pack * (100 - discount) / 100;
    int gold = UserProfileExtensions::GetResource(User(), GOLD);
    Ptr<ResourceConfig> money = ConfigurationsExtensions::GetConfiguration(ResourceItem(GOLD, gold));
    AutopilotImg = LoadPicture(ticket->image);
    AmountOne = "1";
    AmountPack = std::to_string(pack);
    AmountAds = std::to_string(countForAds);
    IsVideoThere = OutsideServices::OfferWall->IsAvailable();
    IsActiveBuyOne = gold >= priceTo1;
    IsActiveBuyPack = gold >= priceToPack;
    // Who has as much sees it on orange, where gold can't be read.
    PriceOne = IsActiveBuyOne ? std::to_string(priceTo1) : ConfigurationsExtensions::GetColorAmount(*money, priceTo1);
    PricePack = ConfigurationsExtensions::GetColorAmount(*money, priceToPack);
}

void AutopilotTicketAlertController::OnCreated() {
    context = ContextOf<AutopilotTicketAlertContext>(Object());
    UpdateContext();
}
void AutopilotTicketAlertController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &AutopilotTicketAlertController::UpdateContext);
}

// Without the gold the alert for it opens above this one, which stays.
void AutopilotTicketAlertController::Buy(int tickets, int gold) {
    if (IsOpened() && Goods(ResourceItem(AUTOPILOT_TICKET, tickets)).Sell({{GOLD, gold}})) Close(false);
}

Task<> AutopilotTicketAlertController::OnClickToShowAdvt() {
    if (!co_await WatchVideo() || !IsOpened()) co_return;
    Goods(ResourceItem(AUTOPILOT_TICKET, context->countForAds)).Give();
    Close(false);
}

}  // namespace Game
