#include "game/competition/SelectTournamentDialogController.h"

#include <algorithm>

#include "game/competition/TournamentController.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/DayRotation.h"
#include "game/rules/ResourceTimers.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SelectTournamentDialogContext, TournamentItems, IsDebug, CurrentLeagueRatingPoints, TournamentTimer)
FIELDS(SelectTournamentDialogController)
HANDLERS(SelectTournamentDialogController, OnClickPrevDay, OnClickNextDay, OnClickToClose)
FIELDS(TournamentTimerAlertController, Timer)
HANDLERS(TournamentTimerAlertController, OnSpeedUpHandler)

void SelectTournamentDialogController::Initialize() {
    absMaxDelta = DayRotation::GetMaxRotationDays(GlobalData::Configurations->Tournament) - 1;
    context->IsDebug = GlobalData::IsDebug;
    isInit = true;
    UpdateTabs();
}

void SelectTournamentDialogController::OnEnabled() {
    context = ContextOf<SelectTournamentDialogContext>(Object());
    context->CurrentLeagueRatingPoints = UserProfileExtensions::GetResource(User(), "league_rating_points");
    if (isInit) UpdateTimer();
    // Back from a race of the run that is open. Once its day is over the others would only be recorded anew.
    const bool isToday = shownDay == GameDateTime::GetLastDayResetTime();
    for (auto& button : context->TournamentItems)
        if (isToday || std::to_string(button->GetConfig()->id) == Profile().CurrentTournamentID)
            button->UpdateContext();
    InvokeRepeating(&SelectTournamentDialogController::UpdateTimer, 1, 1);
}
void SelectTournamentDialogController::OnDisabled() { CancelInvoke(); }

void SelectTournamentDialogController::UpdateTabs() {
    deltaDays = 0;
    CreateButtonsSeriesTournament();
}

void SelectTournamentDialogController::UpdateButtonSeriesTournament(bool recreate) {
    if (recreate) CreateButtonsSeriesTournament();
}

void SelectTournamentDialogController::GoTo(int day) {
    day = std::clamp(day, -absMaxDelta, absMaxDelta);
    if (day == deltaDays) return;
    deltaDays = day;
    CreateButtonsSeriesTournament();
}

void SelectTournamentDialogController::CreateButtonsSeriesTournament() {
    if (dialog) {
        dialog->ClearLinks();
        dialog->Close(false);
        dialog = nullptr;
    }
    context->TournamentItems.Clear();
    shownDay = GameDateTime::GetLastDayResetTime();
    if (deltaDays == 0) {
        ProfileData& profile = Profile();
        Tournaments::UpdateTournamentsData(profile);
        for (auto& data : List<Ptr<TournamentData>>(profile.SeriesTournaments))
            if (auto config = Tournaments::ConfigOf(data->TournamentID)) AddButton(config);
    } else
        for (auto& config : DayRotation::GetTournamentsAtDeltaDay(GlobalData::Configurations->Tournament, deltaDays))
            AddButton(config);
    // Three fill the view. Of a fourth one, an earlier day's run whose prize waits, a part is seen.
    for (auto& item : context->TournamentItems) item->Width = context->TournamentItems.Count() > 3 ? 264.f : 288.f;
    UpdateTimer();
}

void SelectTournamentDialogController::AddButton(const Ptr<TournamentConfig>& config) {
    auto button = New<SeriesTournamentButtonItemContext>();
    button->Initialize(config, deltaDays);
    button->OnSelect = [this](auto& chosen) { OnClickTournament(chosen); };
    context->TournamentItems.Add(button);
}

void SelectTournamentDialogController::OnClickTournament(SeriesTournamentButtonItemContext& button) {
    if (dialog) return;
    Profile().CurrentTournamentID = std::to_string(button.GetConfig()->id);
    SaveGame();
    for (auto& item : context->TournamentItems)
        if (item.Get() == &button) {
            auto opened = UiController::Instance()->ShowDialog<TournamentController>("Tournament");
            dialog = opened.Body();
            opened->Initialize(this, item);
            return;
        }
}

void SelectTournamentDialogController::UpdateTimer() {
    if (deltaDays == 0)
        context->TournamentTimer = Format("{0}: {1}", LocalizationManager::Get("tournament_will_end"),
                                          TimeUtils::ToLowString(GameDateTime::GetNextDayResetTimer()));
    else {
        // By when it begins: after midnight the last day still runs.
        DateTime begin = GameDateTime::UtcToTimeZone(shownDay + TimeSpan::FromDays(deltaDays));
        context->TournamentTimer = TimeUtils::ToDateString(begin);
    }
    bool isNewDay = shownDay != GameDateTime::GetLastDayResetTime();
    // A run's window stays open, and a race begun there still counts. That of a later day would wait for another one.
    if (isNewDay && (!dialog || deltaDays > 0)) return UpdateTabs();
    for (auto& button : context->TournamentItems) button->UpdateContextTimer();
}

// -------------------------------------------------------------------------------------------------------- the ticket

void TournamentTimerAlertController::OnCreated() {
    UpdateTimer();
    InvokeRepeating(&TournamentTimerAlertController::UpdateTimer, 1, 1);
}

void TournamentTimerAlertController::UpdateTimer() {
    TimeSpan left = ResourceTimers::GetResourceCooldownTimer("tournament_ticket") - GameDateTime::UtcNow();
    using enum TimeUtils::TimerFormat;
    std::string text = TimeUtils::ToTimerString(left, left < TimeSpan::FromHours(1) ? MS : HMS);
    Timer->SetText(left > TimeSpan() ? LocalizationManager::Get("tournament_timer_alert", text) : "");
}

}  // namespace Game
