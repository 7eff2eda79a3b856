#include "game/competition/CompeteDialogController.h"

#include "game/competition/LeadersBoardDialogController.h"
#include "game/competition/SelectTournamentDialogController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/rules/Championships.h"
#include "game/rules/SeasonBoards.h"
#include "game/rules/Seasons.h"
#include "game/rules/Tournaments.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CompeteContext, IsTournamentMarker, IsChampionshipMarker, IsSeasonMarker, Waiting, IsWaiting, ChampionshipTimer,
       SeasonTimer, ChampionshipProgress, SeasonProgress)
FIELDS(CompeteMarkers)
HANDLERS(CompeteMarkers, OnClick)
FIELDS(CompeteDialogController)
HANDLERS(CompeteDialogController, OnClickTournaments, OnClickChampionship, OnClickDuels, OnClickLeaders)

void CompeteContext::Update() {
    int tournaments = Tournaments::CountWaiting();
    int championships = Championships::CountNew() + Championships::CountPrizes();
    int seasons = SeasonBoards::CountPrizes();
    IsTournamentMarker = tournaments > 0;
    IsChampionshipMarker = championships > 0;
    IsSeasonMarker = seasons > 0;
    Waiting = tournaments + championships + seasons;
    IsWaiting = Waiting > 0;
    const TimeSpan left = GameDateTime::GetNextDayChampionshipResetTimer();
    ChampionshipTimer = TimeUtils::ToTimerString(left);
    ChampionshipProgress = Clamp01(1 - static_cast<float>(left.TotalDays()));
    SeasonTimer = TimeUtils::ToLowString(Seasons::GetSeasonTimeLeft());
    SeasonProgress = Seasons::GetSeasonProgress();
}

void CompeteMarkers::UpdateContext() { ContextOf<CompeteContext>(Object())->Update(); }

void CompeteMarkers::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP, &CompeteMarkers::UpdateContext);
    InvokeRepeating(&CompeteMarkers::UpdateContext, 1, 1);  // days and seasons end by themselves
    UpdateContext();
}
void CompeteMarkers::OnDisabled() { CancelInvoke(); }
void CompeteMarkers::OnClick() { UiController::Instance()->ShowDialog("Compete"); }

void CompeteDialogController::OnClickTournaments() {
    UiController::Instance()->ShowDialog<SelectTournamentDialogController>("SelectTournament")->Initialize();
}
void CompeteDialogController::OnClickChampionship() { UiController::Instance()->ShowDialog("ChampionshipDialog"); }
void CompeteDialogController::OnClickDuels() { UiController::Instance()->ShowDialog("PvPrivals"); }
void CompeteDialogController::OnClickLeaders() { LeadersBoardDialogController::Open(EnumLeadersTab::LeaguePoints); }

}  // namespace Game
