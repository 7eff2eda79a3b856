#include "game/competition/TournamentController.h"

#include "game/competition/CompetitionCarSelectionController.h"
#include "game/competition/SelectTournamentDialogController.h"
#include "game/data/GlobalData.h"
#include "game/frame/DataErrors.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TournamentContext, TournamentBtnContext, Debug, IsStarted, IsLocked, IsFirstTournament, IsShowNext, HasPrize,
       IsOver, IsShowStartAlert, Name, Type, WinsCount, Progress, CurrentSilver, CurrentCards, NextSilver, NextCards,
       Price, Alert, LockedAlert, LoseCount)
FIELDS(TournamentController)
HANDLERS(TournamentController, OnClickStart, OnClickStartByGold, OnClickNext, OnClickStop)

void TournamentController::Initialize(SelectTournamentDialogController* list,
                                      const Ptr<SeriesTournamentButtonItemContext>& button) {
    context = ContextOf<TournamentContext>(Object());
    tournamentSelect = list;
    deltaDays = button->DeltaDays();
    config = button->GetConfig();
    resource = ConfigurationsUtils::ParseResource(config->restartPrice);
    context->Debug = GlobalData::IsDebug;
    context->TournamentBtnContext = button;
    context->ShowTerms(Entry::Of(*config));
    isInit = true;
    OnEnabled();
}

void TournamentController::OnEnabled() {
    if (!isInit) return;
    // Back from a race, before which a new day may have put the run's record aside.
    data = UserProfileExtensions::GetCurrentTournamentData(Profile(), std::to_string(config->id), deltaDays);
    UpdateContext();
    InvokeRepeating(&TournamentController::ShowPrizes, 1, 1);  // the booster that doubles the cards runs out
}
void TournamentController::OnDisabled() { CancelInvoke(); }

void TournamentController::OnDestroyed() {
    if (tournamentSelect && tournamentSelect->IsOpened()) tournamentSelect->UpdateButtonSeriesTournament(true);
}

void TournamentController::ClearLinks() {
    tournamentSelect = nullptr;
    context->TournamentBtnContext = nullptr;
}

bool TournamentController::CheckFreeCarsToTournament() const { return !Entry::CarsFor(Entry::Of(*config)).empty(); }

std::string TournamentController::WhyLocked(bool isToday, bool hasCar) const {
    if (!Tournaments::IsUnlocked(*config, *data)) return LocalizationManager::Get("level_needed", config->userLevel);
    if (!isToday && deltaDays > 0) return "";
    if (!isToday && (deltaDays < 0 || hasCar)) return LocalizationManager::Get("tournament_over");
    return LocalizationManager::Get("tournament_free_car_alert");
}

void TournamentController::UpdateContext() {
    // At the end of a year the tournaments of two days ahead are those of today.
    bool hasCar = CheckFreeCarsToTournament(), isToday = deltaDays == 0 && Tournaments::IsToday(*config);
    bool isUnlocked = Tournaments::IsUnlocked(*config, *data);
    context->IsLocked = !isToday || !hasCar || !isUnlocked;
    context->LockedAlert = context->IsLocked ? WhyLocked(isToday, hasCar) : "";
    context->IsShowStartAlert = !isToday && deltaDays > 0 && isUnlocked;
    context->IsStarted = data->IsStarted;
    context->IsFirstTournament = Tournaments::IsStartFree(*data);
    if (auto price = ConfigurationsExtensions::GetConfiguration(resource))
        context->Price = ConfigurationsExtensions::GetColorAmount(*price, resource.Amount);

    const int stages = Tournaments::Stages(*config), wins = Tournaments::StagesReached(*config, *data);
    context->Name = LocalizationManager::Get(config->name);
    context->Type = LocalizationManager::Get(config->raceType);
    context->WinsCount = data->Progress;
    context->HasPrize = wins > 0;
    context->Progress = stages ? static_cast<float>(wins) / static_cast<float>(stages) : 0;
    context->LoseCount =
        Format("{0}: {1}/{2}", LocalizationManager::Get("tournament_lose"), data->Lose, config->looseMax);
    context->Alert = data->Lose >= config->looseMax
                         ? LocalizationManager::Get(wins > 0 ? "tournament_losing_alert" : "tournament_lost_alert")
                     : !hasCar ? LocalizationManager::Get("tournament_free_car_alert")
                               : "";
    context->IsShowNext = (isToday || deltaDays > 0) && Tournaments::CanGoOn(*config, *data);
    context->IsOver = data->IsStarted && !context->IsShowNext;
    ShowPrizes();
}

void TournamentController::ShowPrizes() {
    const int wins = Tournaments::StagesReached(*config, *data);
    const Tournaments::Payout now = Tournaments::PayoutAfter(*config, wins);
    context->CurrentSilver = std::to_string(now.silver);
    context->CurrentCards = std::to_string(now.cards);
    if (!context->IsShowNext) return;
    const Tournaments::Payout next = Tournaments::PayoutAfter(*config, wins + 1);
    context->NextSilver = Format("+{0}", next.silver - now.silver);
    context->NextCards = Format("+{0}", next.cards - now.cards);
}

void TournamentController::OnClickStart() { GoOn(Tournaments::Start(*data)); }
void TournamentController::OnClickStartByGold() { GoOn(Tournaments::StartPaid(*data, resource)); }

void TournamentController::GoOn(bool isStarted) {
    UpdateContext();  // also when not: its day may have ended meanwhile
    if (isStarted) OnClickNext();
}

void TournamentController::OnClickNext() {
    UiController::Instance()
        ->ShowDialog<CompetitionCarSelectionController>("TournamentCarSelection")
        ->Initialize(Competition::Of(config, data));
}

void TournamentController::OnClickStop() {
    if (Tournaments::Stop(*config, *data))
        Close(true);
    else
        ShowDataError("There is no crate for tournaments.");
}

}  // namespace Game
