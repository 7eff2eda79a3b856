#include "game/economy/LeagueMarketCrateInfoController.h"

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/data/UserProfileExtensions.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/CratesUtils.h"
#include "game/economy/MarketOffers.h"
#include "game/frame/EventManager.h"
#include "game/online/LogAppEvents.h"
#include "game/ui/DialogUtils.h"

namespace Game {

FIELDS(LeagueMarketCrateInfoContext, CanBuy, IsFree, IsFreeDue, ButtonFreeText, OpeningCost)
FIELDS(LeagueMarketCrateInfoController)
HANDLERS(LeagueMarketCrateInfoController, OnClickOpenFree, OnClickOpenForGold)

using Controller = LeagueMarketCrateInfoController;

void Controller::Initialize(const std::string& type, const std::string& market, bool showButtons) {
    marketType = market;
    Initialize(CratesUtils::GetLeagueCrate(type), showButtons);
}

void Controller::Initialize(const Ptr<LeagueCratesConfig>& config, bool showButtons) {
    context = ContextOf<LeagueMarketCrateInfoContext>(Object());
    crate = config;
    context->ShowCrate(*crate);
    bool isFree = crate->type == LeagueCrateTypeConstants::DAILY;
    context->IsFree = showButtons && isFree;
    context->CanBuy = showButtons && !isFree;
    if (!isFree) context->OpeningCost = crate->price;
    UpdateFreeText();
    InvokeRepeating(&Controller::UpdateFreeText, 1, 1);
}

void Controller::UpdateFreeText() {
    context->IsFreeDue = MarketOffers::IsFreeCrateDue();
    context->ButtonFreeText = MarketOffers::GetFreeCrateText();
}

void Controller::OnClickOpenFree() {
    UpdateFreeText();
    if (!context->IsFree || !context->IsFreeDue) return;
    MarketOffers::TakeFreeCrate();
    UpdateFreeText();
    CrateOpeningDialogController::Open(crate);
}

void Controller::OnClickOpenForGold() {
    if (!context->CanBuy) return;
    const UserData& user = *GlobalData::UserProfile;
    ResourceItem price(ResourceIdConstants::GOLD, crate->price);
    if (!UserProfileExtensions::IsEnoughResources(user, price))
        DialogUtils::ShowAlertDialogByCurrency(price);
    else {
        UserProfileExtensions::RemoveResource(user, price.Id, price.Amount);
        CrateOpeningDialogController::Open(crate);
        if (!marketType.empty())
            EventManager::DispatchEvent(
                LogAppBasicEvent(LogAppEventType::MarketBuy, {{"market_and_resource", marketType + "_" + crate->id}}));
    }
    Close(true);
}

}  // namespace Game
