#include "game/hub/SelectRaceDialogController.h"

#include "game/competition/LeadersBoardDialogController.h"
#include "game/competition/SelectTournamentDialogController.h"
#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/TimeUtils.h"
#include "game/hub/LeaguesInfoDialogController.h"
#include "game/hub/RaceStarter.h"
#include "game/hub/SelectChallengeDialogController.h"
#include "game/hub/SelectRaceTypeButtonController.h"
#include "game/race/RaceTexts.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/Challenges.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/Tournaments.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SelectRaceDialogContext, Items, Chosen, CanStart, PrizeSilver, PrizeCups, PrizeCarXp, RaceIcon, RaceTitle,
       RaceTypeDesc, LeagueTitle, LeagueRating, CurrentProgress, LeaguePrizeCup, LeaguePrizeSilver, LeaguePrizeFlag,
       IsDebug, SeasonTitle, SeasonTimer, SeasonProgress, CountChallengeMarker, IsShowChallengeMarker,
       CountTournamentMarker, IsShowTournamentMarker)
FIELDS(RaceKindsDialog)
HANDLERS(RaceKindsDialog, OnClickDebugRefreshMissionsSponsored)
FIELDS(SelectRaceDialogController)
HANDLERS(SelectRaceDialogController, OnClickStartStopRace, OnClickDonuts, OnClickArenaButton, OnClickLeaderboardButton,
         OnClickTournaments, OnClickTestdrive, OnClickChallenges)
FIELDS(SelectRaceOnlyDialogController)
HANDLERS(SelectRaceOnlyDialogController, OnClickSelect, OnClickStart)

namespace {

void MarkShown(RaceOrigin kind) {
    List<std::string>& shown = GlobalData::UserProfile->UserProfileData->ShownRaceOrigin;
    std::string name = ConvertUtils::ConvertToString(kind);
    if (!Extensions::Contains(shown, name)) shown.push_back(name);
}

}  // namespace

// --------------------------------------------------------------------------------------------------- what they share

void RaceKindsDialog::OnCreated() {
    context = ContextOf<SelectRaceDialogContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    SeriesUtils::Validate();
    SponsoredMissions::Refresh(*GlobalData::UserProfile->UserProfileData);
    for (RaceOrigin kind : Kinds()) {
        auto button = New<RaceTypeButtonItemContext>();
        button->OnSelect = [this](RaceOrigin chosen) { OnSelect(chosen); };
        button->actionUpdateButtons = [this] { UpdateButtonsRace(); };
        button->Initialize(kind);
        context->Items.Add(button);
    }
}

void RaceKindsDialog::OnEnabled() { InvokeRepeating(&RaceKindsDialog::UpdateTimer, 1, 1); }
void RaceKindsDialog::OnDisabled() { CancelInvoke(); }

void RaceKindsDialog::UpdateButtonsRace() {
    SponsoredMissions::Refresh(*GlobalData::UserProfile->UserProfileData);
    for (auto& button : context->Items) button->UpdateContext();
}

void RaceKindsDialog::OnClickDebugRefreshMissionsSponsored() {
    if (!GlobalData::IsDebug) return;
    GlobalData::UserProfile->UserProfileData->MissionsSponsored.clear();
    UpdateButtonsRace();
}

void RaceKindsDialog::UpdateTimer() {
    bool isOver = false;
    for (auto& button : context->Items) {
        button->UpdateTimer();
        isOver |= button->IsMissionOver();
    }
    if (isOver) UpdateButtonsRace();
}

// -------------------------------------------------------------------------------------------------- start one at once

List<RaceOrigin> SelectRaceDialogController::Kinds() const { return RaceKinds::Where(&RaceKind::isInSelection); }

void SelectRaceDialogController::OnCreated() {
    RaceKindsDialog::OnCreated();
    for (auto& button : context->Items)
        button->IsSelected = button->Type() == SelectRaceTypeButtonController::ChosenKind();
}

void SelectRaceDialogController::OnEnabled() {
    RaceKindsDialog::OnEnabled();
    EventManager::AddEventListener(EventTypeConstants::CLOSE_ALL_DIALOGS, {this, &DialogController::Terminate});
    EventManager::AddEventListener(EventTypeConstants::NEW_DAY_STARTED,
                                   {this, &SelectRaceDialogController::UpdateMarkers});
    UpdateLeagueProgress();
    UpdateSeasonButton();
    UpdateMarkers();
}
void SelectRaceDialogController::OnDisabled() {
    RaceKindsDialog::OnDisabled();
    EventManager::RemoveEventListener(EventTypeConstants::CLOSE_ALL_DIALOGS, {this, &DialogController::Terminate});
    EventManager::RemoveEventListener(EventTypeConstants::NEW_DAY_STARTED,
                                      {this, &SelectRaceDialogController::UpdateMarkers});
}

void SelectRaceDialogController::OnSelect(RaceOrigin kind) {
    MarkShown(kind);
    RaceStarter::Start(kind, RaceStarter::Rivals::Fresh);
}

void SelectRaceDialogController::UpdateTimer() {
    RaceKindsDialog::UpdateTimer();
    UpdateSeasonButton();
}

void SelectRaceDialogController::UpdateLeagueProgress() {
    int rating = LeagueUtils::Rating();
    Ptr<LeagueConfig> league = LeagueUtils::GetLeague(rating), next = LeagueUtils::GetNextLeague(rating);
    bool isLast = rating >= next->ratingMin;
    context->LeagueTitle = LocalizationManager::Get(league->name);
    context->LeagueRating = isLast ? std::to_string(rating) : Format("{0}/{1}", rating, next->ratingMin);
    context->CurrentProgress = LeagueUtils::GetProgress(rating);
    context->LeaguePrizeCup = "+" + std::to_string(league->ratingWin);
    context->LeaguePrizeSilver = "+" + std::to_string(league->silverWin);
    context->LeaguePrizeFlag = "+" + std::to_string(league->useXpWin);
}

void SelectRaceDialogController::UpdateSeasonButton() {
    DateTime start = Seasons::GetSeasonStartTime(true), end = Seasons::GetSeasonEndTime(true);
    DateTime now = GameDateTime::UtcNow();
    context->SeasonTitle = LocalizationManager::Get("season_title", Seasons::GetSeasonNumber(now));
    context->SeasonTimer = LocalizationManager::Get("season_timer", TimeUtils::ToLowString(end - now));
    context->SeasonProgress = Clamp01(static_cast<float>((now - start).TotalSeconds() / (end - start).TotalSeconds()));
}

Task<> SelectRaceDialogController::OnClickStartStopRace() { return StartMinigame(ScreenType::BrakeMinigame, {}); }
Task<> SelectRaceDialogController::OnClickDonuts() {
    if (RaceGenerators::GenerateFilterDonuts().models.Count() > 1)
        return StartMinigame(ScreenType::CarSelectionDonuts, {});
    return StartMinigame(ScreenType::Donuts, RaceGenerators::GenerateRaceDonuts());
}
Task<> SelectRaceDialogController::OnClickTestdrive() { return StartMinigame(ScreenType::Testdrive, {}); }

Task<> SelectRaceDialogController::StartMinigame(ScreenType screen, ScreenData data) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    UiController::Instance()->ShowScreen(screen, data);
    Close(true);
}

Task<> SelectRaceDialogController::OnClickChallenges() {
    auto challenges = UiController::Instance()->ShowDialog<SelectChallengeDialogController>("SelectChallenge");
    challenges->Initialize();
    co_await challenges->Wait();
    UpdateMarkers();
}

void SelectRaceDialogController::UpdateMarkers() {
    context->CountChallengeMarker = Challenges::CountWaiting();
    context->IsShowChallengeMarker = context->CountChallengeMarker > 0;
    context->CountTournamentMarker = Tournaments::CountWaiting();
    context->IsShowTournamentMarker = context->CountTournamentMarker > 0;
}

void SelectRaceDialogController::OnClickArenaButton() {
    auto ladder = UiController::Instance()->ShowDialog<LeaguesInfoDialogController>("LeaguesInfoDialog");
    if (ladder) ladder->Initialize();
}

void SelectRaceDialogController::OnClickLeaderboardButton() {
    LeadersBoardDialogController::Open(EnumLeadersTab::LeaguePoints);
}

void SelectRaceDialogController::OnClickTournaments() {
    UiController::Instance()->ShowDialog<SelectTournamentDialogController>("SelectTournament")->Initialize();
}

// ----------------------------------------------------------------------------------------------- choose for the hub

List<RaceOrigin> SelectRaceOnlyDialogController::Kinds() const { return RaceKinds::Where(&RaceKind::isHubChoice); }

void SelectRaceOnlyDialogController::OnCreated() {
    RaceKindsDialog::OnCreated();
    OnSelect(SelectRaceTypeButtonController::ChosenKind());
}

void SelectRaceOnlyDialogController::OnSelect(RaceOrigin kind) {
    constexpr const char* Booster = "booster_silver";
    raceType = kind;
    for (auto& button : context->Items) {
        button->IsSelected = button->Type() == kind;
        if (!button->IsSelected) continue;
        context->Chosen = button;
        context->CanStart = button->IsUnlocked;
    }
    context->RaceTitle = RaceTexts::ToLocalizationKind(kind);
    std::string name = ConvertUtils::ConvertToString(kind);
    if (auto mode = First(GlobalData::Configurations->RaceModes, [&](auto& entry) { return entry.id == name; })) {
        context->RaceIcon = ResourcesManager::Load<Sprite>("Sprites/{0}", mode->infoGraphics);
        context->RaceTypeDesc = LocalizationManager::Get(mode->desc);
    }
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    int silver = league->silverWin;
    if (BoostersUtils::CheckActiveBooster(Booster))
        silver += static_cast<int>(
            First(GlobalData::Configurations->Boosters, [&](auto& entry) { return entry.id == Booster; })->value);
    context->PrizeSilver = context->CanStart ? silver : 0;
    context->PrizeCups = context->CanStart ? league->ratingWin : 0;
    context->PrizeCarXp = context->CanStart ? league->carXPwin : 0;
}

void SelectRaceOnlyDialogController::Remember() const {
    MarkShown(raceType);
    GlobalData::UserProfile->UserProfileData->LastRaceOrigin = ConvertUtils::ConvertToString(raceType);
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_RACE_MODE_CHANGED);
}

void SelectRaceOnlyDialogController::OnClickSelect() {
    if (!context->CanStart) return;
    Remember();
    Close(true);
}

void SelectRaceOnlyDialogController::OnClickStart() {
    if (!context->CanStart) return;
    Remember();
    RaceStarter::Start(raceType, RaceStarter::Rivals::Kept);
}

}  // namespace Game
