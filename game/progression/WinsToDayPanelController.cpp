#include "game/progression/WinsToDayPanelController.h"

#include "engine/core/Math.h"
#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/DailyWins.h"
#include "game/rules/LeagueUtils.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(WinsToDayPanelContext, Progress, ProgressTitle, CrateIcon, LeagueTitle, IsShowMarker, IsEventFinish, IsOpen,
       EventTimer)
FIELDS(WinsToDayPanelController)
HANDLERS(WinsToDayPanelController, OnClickCrate)

void WinsToDayPanelController::OnCreated() { context = ContextOf<WinsToDayPanelContext>(Object()); }
void WinsToDayPanelController::OnEnabled() {
    UpdateContext();
    InvokeRepeating(&WinsToDayPanelController::UpdateTimer, 0, 1);
}
void WinsToDayPanelController::OnDisabled() { CancelInvoke(); }

void WinsToDayPanelController::UpdateContext() {
    DailyWins::CheckToRefresh();
    int wins = DailyWins::GetWins(), target = DailyWins::GetTarget();
    context->Progress = InverseLerp(0, static_cast<float>(target), static_cast<float>(wins));
    context->ProgressTitle = Format("{0}/{1}", wins, target);
    if (auto crate = DailyWins::GetCrate()) context->CrateIcon = LoadPicture(crate->img);
    context->LeagueTitle = LocalizationManager::Get(LeagueUtils::GetCurrentLeague()->name);
    context->IsShowMarker = DailyWins::CanClaim();
    context->IsEventFinish = DailyWins::IsWaiting();
    context->IsOpen = !context->IsEventFinish;
}

void WinsToDayPanelController::UpdateTimer() {
    if (!DailyWins::IsWaiting()) return UpdateContext();
    context->EventTimer = Format("{0}: {1}", LocalizationManager::Get("chips_will_start"),
                                 TimeUtils::ToLowString(DailyWins::GetWaitingTime()));
}

void WinsToDayPanelController::OnClickCrate() {
    if (DailyWins::CanClaim()) {
        DailyWins::Claim();
        return UpdateContext();
    }
    if (auto crate = DailyWins::GetCrate())
        UiController::Instance()
            ->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")
            ->Initialize(crate, false, DailyWins::GetHint);
}

}  // namespace Game
