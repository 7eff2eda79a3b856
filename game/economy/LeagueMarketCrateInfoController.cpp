#include "game/economy/LeagueMarketCrateInfoController.h"

#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(LeagueMarketCrateInfoContext, CanBuy, CanPay, IsFree, IsFreeDue, ButtonFreeText, OpeningCost, Hint)
FIELDS(LeagueMarketCrateInfoController)
HANDLERS(LeagueMarketCrateInfoController, OnClickOpenFree, OnClickOpenForGold)

void LeagueMarketCrateInfoController::Initialize(const std::string& type, const std::string& market, bool showButtons) {
    marketType = market;
    Initialize(CratesUtils::GetLeagueCrate(type), showButtons);
}

void LeagueMarketCrateInfoController::Initialize(const Ptr<LeagueCratesConfig>& config, bool showButtons,
                                                 std::function<std::string()> getHint) {
    context = ContextOf<LeagueMarketCrateInfoContext>(Object());
    crate = config;
    isOfOwnLeague = crate == CratesUtils::GetLeagueCrate(crate->type);
    hint = std::move(getHint);
    context->ShowCrate(*crate);
    bool isFree = crate->type == LeagueCrateTypeConstants::DAILY;
    context->IsFree = showButtons && isFree;
    context->CanBuy = showButtons && !isFree;
    if (!isFree) context->OpeningCost = crate->price;
    UpdateTexts();
    InvokeRepeating(&LeagueMarketCrateInfoController::UpdateTexts, 1, 1);
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &LeagueMarketCrateInfoController::UpdateLeague);
}

// A new season may bring the player into a lower one.
void LeagueMarketCrateInfoController::UpdateLeague() {
    if (!isOfOwnLeague) return;
    crate = CratesUtils::GetLeagueCrate(crate->type);
    context->ShowCrate(*crate);
    if (context->CanBuy) context->OpeningCost = crate->price;
}

void LeagueMarketCrateInfoController::UpdateTexts() {
    context->ShowTotal(*crate);
    context->CanPay =
        UserProfileExtensions::IsEnoughResources(User(), ResourceItem(ResourceIdConstants::GOLD, crate->price));
    context->IsFreeDue = MarketOffers::IsFreeCrateDue();
    context->ButtonFreeText = MarketOffers::GetFreeCrateText();
    if (hint) context->Hint = hint();
}

void LeagueMarketCrateInfoController::OnClickOpenFree() {
    if (context->IsFree) MarketOffers::OpenFreeCrate();
    UpdateTexts();
}

void LeagueMarketCrateInfoController::OnClickOpenForGold() {
    if (!context->CanBuy || !IsOpened()) return;  // two fingers buy once
    if (MarketOffers::BuyCrate(crate) && !marketType.empty())
        EventManager::DispatchEvent(
            LogAppBasicEvent(LogAppEventType::MarketBuy, {{"market_and_resource", marketType + "_" + crate->id}}));
    Close(true);
}

}  // namespace Game
