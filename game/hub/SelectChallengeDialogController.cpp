#include "game/hub/SelectChallengeDialogController.h"

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/MinigameData.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SelectChallengeDialogContext, ChallengeItems, IsDebug, CurrentLeagueRatingPoints, Timer)
FIELDS(SelectChallengeDialogController)
HANDLERS(SelectChallengeDialogController, OnClickToClose)

void SelectChallengeDialogController::Initialize() {
    context->IsDebug = GlobalData::IsDebug;
    UpdateTabs();
    isInit = true;
}

void SelectChallengeDialogController::OnEnabled() {
    context = ContextOf<SelectChallengeDialogContext>(Object());
    context->CurrentLeagueRatingPoints = LeagueUtils::Rating();
    if (isInit) UpdateButtonSeriesChallenge(true);  // the game may speak another language by now
    InvokeRepeating(&SelectChallengeDialogController::UpdateTimer, 0, 1);
}
void SelectChallengeDialogController::OnDisabled() { CancelInvoke(); }

void SelectChallengeDialogController::UpdateTabs() { CreateButtonsSeriesChallenge(); }

void SelectChallengeDialogController::UpdateButtonSeriesChallenge(bool recreate) {
    if (recreate) CreateButtonsSeriesChallenge();
    for (auto& button : context->ChallengeItems) button->UpdateContext();
}

void SelectChallengeDialogController::CreateButtonsSeriesChallenge() {
    context->ChallengeItems.Clear();
    day = GameDateTime::GetLastDayResetTime();
    for (auto& config : Challenges::GetToday()) {
        auto button = New<RaceChallengeButtonItemContext>();
        button->Initialize(config);
        button->OnSelect = [this](auto& chosen) { OnClickChallenge(chosen); };
        context->ChallengeItems.Add(button);
    }
    UpdateTimer();
}

void SelectChallengeDialogController::UpdateTimer() {
    if (isInit && day != GameDateTime::GetLastDayResetTime()) return CreateButtonsSeriesChallenge();
    context->Timer = Format("{0}: {1}", LocalizationManager::Get("challenge_refresh_through"),
                            TimeUtils::ToLowString(GameDateTime::GetNextDayResetTimer()));
}

void SelectChallengeDialogController::OnClickChallenge(RaceChallengeButtonItemContext& button) {
    if (button.Terms().origin == RaceOrigin::Random) return;  // of a kind that the game doesn't know
    StartTask(StartChallenge(button.Config().id, button.Terms()));
}

Task<> SelectChallengeDialogController::StartChallenge(int id, Challenges::Terms terms) {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    auto* ui = UiController::Instance();
    if (terms.origin == RaceOrigin::BrakeRaces) {
        auto run = New<BrakeRacesData>(BrakeRacesData{.id = id, .toWin = terms.goal, .isChallenge = true});
        ui->ShowScreen(ScreenType::BrakeMinigame, run);
    } else {
        const DonutsType form = terms.origin == RaceOrigin::Eight ? DonutsType::TwoPoints : DonutsType::OnePoint;
        DonutsData run{.id = id, .type = form, .toWin = static_cast<int>(terms.goal), .isChallenge = true};
        ui->ShowScreen(ScreenType::Donuts, New<DonutsData>(run));
    }
}

}  // namespace Game
