#include "game/hub/ChallengeProgressCratePanelController.h"

#include "game/data/GlobalData.h"
#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/Challenges.h"
#include "game/rules/LeagueUtils.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChallengeMarkContext, Number, IsWon)
FIELDS(ChallengeProgressCratePanelContext, ProgressTitle, LeagueTitle, CrateIcon, CanClaimPrize, Marks)
FIELDS(ChallengeProgressCratePanelController)
HANDLERS(ChallengeProgressCratePanelController, UpdateContent, CrateInfoHandler, ClaimMainPrizeHandler)

void ChallengeProgressCratePanelController::OnEnabled() {
    // A new season may bring the player into a lower league, whose crate he would get.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &ChallengeProgressCratePanelController::UpdateContent);
    UpdateContent();
}

void ChallengeProgressCratePanelController::UpdateContent() {
    auto context = ContextOf<ChallengeProgressCratePanelContext>(Object());
    const int completed = Profile().ChallengesProgress;
    const int totalCount = Challenges::GetWinsNeeded();
    context->Marks.Clear();
    for (int i = 0; i < totalCount; ++i) {
        auto mark = New<ChallengeMarkContext>();
        mark->Number = std::to_string(i + 1);
        mark->IsWon = i < completed;
        context->Marks.Add(mark);
    }
    context->ProgressTitle =
        Format("{0} {1}/{2}", LocalizationManager::Get("progress_challenges"), completed, totalCount);
    context->LeagueTitle = LocalizationManager::Get(LeagueUtils::GetCurrentLeague()->name);
    if (auto crate = Challenges::GetCrate()) context->CrateIcon = LoadPicture(crate->img);
    context->CanClaimPrize = Challenges::CanClaimCrate();
}

void ChallengeProgressCratePanelController::CrateInfoHandler() {
    auto crate = Challenges::GetCrate();
    if (!crate) return;
    UiController::Instance()->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")->Initialize(crate, false);
}

void ChallengeProgressCratePanelController::ClaimMainPrizeHandler() {
    Challenges::ClaimCrate();
    UpdateContent();
}

}  // namespace Game
