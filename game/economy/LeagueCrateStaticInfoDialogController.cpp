#include "game/economy/LeagueCrateStaticInfoDialogController.h"

#include "engine/core/Format.h"
#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/EventManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/StaticCrateRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(LeagueCrateStaticInfoContext, Filled, Progress, Price, FullPrice, DiscountCount, Timer, IsCurrentLeague,
       IsDiscount, CanPay, CanGoBack, CanGoOn, ProgressInLeague)
FIELDS(LeagueCrateStaticInfoDialogController)
HANDLERS(LeagueCrateStaticInfoDialogController, OnClickOpenNow, OnClickNextLeague, OnCLickPrevLeague)

static int CurrentLeague() { return LeagueUtils::GetCurrentLeague()->index; }
static int LastLeague() { return GlobalData::Configurations->League.back()->index; }

void LeagueCrateStaticInfoDialogController::Initialize(const Ptr<CrateStaticSlotData>& slot) {
    context = ContextOf<LeagueCrateStaticInfoContext>(Object());
    data = slot;
    ShowCurrentLeague();
    // A new season may bring him into a lower league, whose crate he would get.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &LeagueCrateStaticInfoDialogController::ShowCurrentLeague);
    InvokeRepeating(&LeagueCrateStaticInfoDialogController::UpdateDiscountTimer, 1, 1);
}

void LeagueCrateStaticInfoDialogController::ShowCurrentLeague() { ShowLeague(CurrentLeague()); }

void LeagueCrateStaticInfoDialogController::ShowLeague(int index) {
    leagueIndex = Clamp(index, CurrentLeague(), LastLeague());
    UpdateContent();
}

void LeagueCrateStaticInfoDialogController::UpdateContent() {
    if (auto crate = CratesUtils::GetLeagueCrate(data->crateType, leagueIndex)) context->ShowCrate(*crate);
    int needed = StaticCrateRules::GetCupsToOpen(*data), shown = data->cups % needed;
    context->Filled = static_cast<float>(shown) / static_cast<float>(needed);
    context->Progress = std::to_string(shown) + "/" + std::to_string(needed);
    context->DiscountCount = Format("{0:+}%", -StaticCrateRules::GetDiscountPercent());
    context->CanGoBack = leagueIndex > CurrentLeague();
    context->CanGoOn = leagueIndex < LastLeague();
    context->IsCurrentLeague = !context->CanGoBack;
    auto league = LeagueUtils::GetLeagueByIndex(leagueIndex);
    int rating = UserProfileExtensions::GetResource(User(), ResourceIdConstants::LEAGUE_RATING_POINTS);
    context->ProgressInLeague = "+" + std::to_string(league->ratingMin - rating);
    UpdateDiscountTimer();
}

void LeagueCrateStaticInfoDialogController::UpdateDiscountTimer() {
    if (auto crate = CratesUtils::GetLeagueCrate(data->crateType, leagueIndex)) context->ShowTotal(*crate);
    int fullPrice = StaticCrateRules::GetFullPrice(StaticCrateRules::GetCupsToOpen(*data), data->cups);
    context->FullPrice = std::to_string(fullPrice);
    context->IsDiscount = StaticCrateRules::IsCheaper(*data, fullPrice);
    price = StaticCrateRules::GetPrice(*data);
    context->Price = std::to_string(price);
    context->CanPay = UserProfileExtensions::IsEnoughResources(User(), ResourceItem(ResourceIdConstants::GOLD, price));
    if (data->isDiscount) context->Timer = TimeUtils::ToTimerString(StaticCrateRules::GetDiscountLeft(*data));
}

void LeagueCrateStaticInfoDialogController::OnClickOpenNow() {
    if (!IsOpened()) return;  // two fingers buy once
    if (StaticCrateRules::OpenForGold(*data, price))
        Close(true);
    else
        UpdateDiscountTimer();  // the discount may have ended
}

}  // namespace Game
