#include "game/hub/SelectRaceDialogController.h"

#include "game/competition/LeadersBoardDialogController.h"
#include "game/competition/SelectTournamentDialogController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/hub/LeaguesInfoDialogController.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/race/RaceStarter.h"
#include "game/rules/Challenges.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/MinigameData.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/RaceRewardGenerators.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/Tournaments.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SelectRaceDialogController)
HANDLERS(SelectRaceDialogController, OnClickStartStopRace, OnClickDonuts, OnClickArenaButton, OnClickLeaderboardButton,
         OnClickTournaments, OnClickTestdrive, OnClickChallenges)

List<RaceOrigin> SelectRaceDialogController::Kinds() const { return RaceKinds::Where(&RaceKind::isInSelection); }

void SelectRaceDialogController::OnEnabled() {
    RaceKindsDialog::OnEnabled();
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
    for (const char* reason : {EventTypeConstants::NEW_DAY_STARTED, Challenges::CRATE_CLAIMED})
        Listen(EventManager::Instance(), reason, &SelectRaceDialogController::UpdateMarkers);
    UpdateLeagueProgress();
    UpdateSeasonButton(false);
    UpdateMarkers();
}

void SelectRaceDialogController::OnSelect(RaceOrigin kind) {
    if (!RaceKinds::Of(kind).isHubChoice) MarkShown(kind);  // it can't be chosen where others lose their mark
    RaceStarter::Start(kind, RaceStarter::Rivals::Fresh);
}

void SelectRaceDialogController::UpdateTimer() {
    RaceKindsDialog::UpdateTimer();
    UpdateLeagueProgress();  // a new season may bring him into a lower league, and boosters run out
    UpdateSeasonButton(true);
}

void SelectRaceDialogController::UpdateLeagueProgress() {
    int rating = LeagueUtils::Rating();
    Ptr<LeagueConfig> league = LeagueUtils::GetLeague(rating), next = LeagueUtils::GetNextLeague(rating);
    bool isLast = rating >= next->ratingMin;
    context->LeagueTitle = LocalizationManager::Get(league->name);
    context->LeagueRating = isLast ? std::to_string(rating) : Format("{0}/{1}", rating, next->ratingMin);
    context->CurrentProgress = LeagueUtils::GetProgress(rating);
    context->LeaguePrizeCup = RaceRewardGenerators::GetRatingOfWin(*league);
    context->LossCups = RaceRewardGenerators::GetRatingOfLoss(*league);
    context->LeaguePrizeSilver = "+" + std::to_string(RaceRewardGenerators::GetSilverOfWin(*league));
    context->LeaguePrizeFlag = "+" + std::to_string(league->useXpWin);
}

void SelectRaceDialogController::UpdateSeasonButton(bool silence) {
    const DateTime start = Seasons::GetSeasonStartTime(silence), end = Seasons::GetSeasonEndTime(silence);
    context->SeasonTitle = LocalizationManager::Get("season_title", Seasons::GetSeasonNumber(start));
    context->SeasonTimer =
        LocalizationManager::Get("season_timer", TimeUtils::ToLowString(end - GameDateTime::UtcNow()));
    context->SeasonProgress = Seasons::GetSeasonProgress();
}

Task<> SelectRaceDialogController::OnClickStartStopRace() {
    SeriesUtils::Begin(RaceOrigin::BrakeRaces);
    return StartMinigame(ScreenType::BrakeMinigame, {});
}
Task<> SelectRaceDialogController::OnClickDonuts() { return StartMinigame(ScreenType::Donuts, New<DonutsData>()); }
Task<> SelectRaceDialogController::OnClickTestdrive() { return StartMinigame(ScreenType::Testdrive, {}); }

Task<> SelectRaceDialogController::StartMinigame(ScreenType screen, ScreenData data) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(screen, data);
    Close(true);
}

void SelectRaceDialogController::OnClickChallenges() {
    UiController::Instance()->ShowDialog<SelectChallengeDialogController>("SelectChallenge")->Initialize();
}

void SelectRaceDialogController::UpdateMarkers() {
    context->CountChallengeMarker = Challenges::CountWaiting();
    context->IsShowChallengeMarker = context->CountChallengeMarker > 0;
    context->CountTournamentMarker = Tournaments::CountWaiting();
    context->IsShowTournamentMarker = context->CountTournamentMarker > 0;
}

void SelectRaceDialogController::OnClickArenaButton() {
    UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog")->Initialize();
}

void SelectRaceDialogController::OnClickLeaderboardButton() {
    LeadersBoardDialogController::Open(EnumLeadersTab::LeaguePoints);
}

Task<> SelectRaceDialogController::OnClickTournaments() {
    auto tournaments = UiController::Instance()->ShowDialog<SelectTournamentDialogController>("SelectTournament");
    tournaments->Initialize();
    co_await tournaments->Wait();
    UpdateMarkers();  // one that was given up waits no longer
}

}  // namespace Game
