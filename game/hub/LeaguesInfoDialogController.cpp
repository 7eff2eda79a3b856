#include "game/hub/LeaguesInfoDialogController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/PathToGlory.h"

namespace Game {

FIELDS(LeaguesInfoDialogContext, IsPath, PathMarkerCount, IsPathMarker, LeagueTitle, Rating, PathHint, HasPrevious,
       HasNext, Path)
FIELDS(LeaguesInfoDialogController, cardTemplate, cardParent, pathToGlory)
HANDLERS(LeaguesInfoDialogController, OnClickPrevLegue, OnClickNextLeague, ShowPath)

void LeaguesInfoDialogController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
}

void LeaguesInfoDialogController::Initialize() {
    context = ContextOf<LeaguesInfoDialogContext>(Object());
    leagueN = LeagueUtils::GetCurrentLeague()->index;
    CreateCard(false, true);
    FillPath();
    context->IsPath = context->IsPathMarker.Get();
    StartTask(ScrollToNext());
    // A new season may take points that some prizes need.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &LeaguesInfoDialogController::FillPath);
}

void LeaguesInfoDialogController::ShowPath(bool isShown) {
    if (!context) return;
    context->IsPath = isShown;
    if (isShown) StartTask(ScrollToNext());
}

// --------------------------------------------------------------------------------------------------------- the ladder

void LeaguesInfoDialogController::Step(int by) {
    const auto& leagues = GlobalData::Configurations->League;
    int to = std::clamp(leagueN + by, leagues.front()->index, leagues.back()->index);
    if (to == leagueN) return;
    leagueN = to;
    CreateCard(true, by > 0);
}

// Two cards at most: who leafs quickly doesn't see the ones before them go.
void LeaguesInfoDialogController::CreateCard(bool withAnimation, bool isNext) {
    for (SceneObject* other : cardParent->Children())
        if (card && other != &card->Object()) other->Destroy();
    if (card) card->StartHide(isNext);
    card = Instantiate(cardTemplate, cardParent.Get()).Get<LeagueInfoPanelController>();
    card->Initialize(leagueN, withAnimation, isNext);
    context->HasPrevious = leagueN > GlobalData::Configurations->League.front()->index;
    context->HasNext = leagueN < GlobalData::Configurations->League.back()->index;
}

// ----------------------------------------------------------------------------------------------------------- the path

void LeaguesInfoDialogController::FillPath() {
    int rating = LeagueUtils::Rating(), next = PathToGlory::Next(rating);
    context->LeagueTitle = LocalizationManager::Get(LeagueUtils::GetLeague(rating)->name);
    context->Rating = std::to_string(rating);
    context->PathMarkerCount = PathToGlory::CountWaiting(rating);
    context->IsPathMarker = context->PathMarkerCount > 0;
    const auto& steps = GlobalData::Configurations->PathToGlory;
    const bool isLeft = PathToGlory::NextPrize(0) < steps.Count();
    context->PathHint = LocalizationManager::Get(isLeft ? "path_to_glory_hint" : "path_to_glory_done",
                                                 ConfigurationsExtensions::GetConstantInt("league_points_null_lower"));
    for (int i = 0; i < steps.Count(); ++i) {
        bool isNew = i >= context->Path.Count();
        if (isNew) context->Path.Add(New<MilestoneContext>());
        MilestoneContext& item = *context->Path[i];
        if (isNew) item.Show(steps[i]->prize);
        item.IsLeague = true;
        item.Points = std::to_string(steps[i]->points);
        item.Progress = PathToGlory::GetProgress(i, rating);
        item.IsNext = i == next && rating < steps[i]->points;
        item.IsHere = i == next;
        item.IsClaimed = PathToGlory::IsClaimed(i);
        item.CanClaim = PathToGlory::CanClaim(i);
        item.Claimed = [this, i] { Claim(i); };
    }
}

void LeaguesInfoDialogController::Claim(int index) {
    if (PathToGlory::Claim(index)) FillPath();
}

Task<> LeaguesInfoDialogController::ScrollToNext() {
    co_await EndOfFrame();
    if (pathToGlory && pathToGlory->Object().IsActive()) ShowPlace(*pathToGlory, context->Path);
}

}  // namespace Game
