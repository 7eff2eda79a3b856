#include "game/hub/SelectRaceOnlyDialogController.h"

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/race/RaceStarter.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/RaceRewardGenerators.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(SelectRaceOnlyDialogController)
HANDLERS(SelectRaceOnlyDialogController, OnClickSelect, OnClickStart)

List<RaceOrigin> SelectRaceOnlyDialogController::Kinds() const { return RaceKinds::Where(&RaceKind::isHubChoice); }

void SelectRaceOnlyDialogController::OnCreated() {
    RaceKindsDialog::OnCreated();
    OnSelect(UserProfileExtensions::GetChosenRace(User()));
}

void SelectRaceOnlyDialogController::OnSelect(RaceOrigin kind) {
    raceType = kind;
    for (auto& button : context->Items) {
        button->IsSelected = button->Type() == kind;
        if (!button->IsSelected) continue;
        context->Chosen = button;
        context->CanStart = button->IsUnlocked;
    }
    if (auto mode = ConfigurationsExtensions::GetRaceMode(ConvertUtils::ConvertToString(kind))) {
        context->RaceIcon = ResourcesManager::Load<Sprite>("Sprites/{0}", mode->infoGraphics);
        context->RaceTypeDesc = LocalizationManager::Get(mode->desc);
    }
    ShowPrizes();
}

void SelectRaceOnlyDialogController::UpdateTimer() {
    RaceKindsDialog::UpdateTimer();
    ShowPrizes();
}

// A new season may bring him into a lower league, and boosters run out.
void SelectRaceOnlyDialogController::ShowPrizes() {
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    context->PrizeSilver = context->CanStart ? RaceRewardGenerators::GetSilverOfWin(*league) : 0;
    context->PrizeCups = context->CanStart ? RaceRewardGenerators::GetRatingOfWin(*league) : "";
    context->LossCups = RaceRewardGenerators::GetRatingOfLoss(*league);
    context->PrizeCarXp = context->CanStart ? league->carXPwin : 0;
}

void SelectRaceOnlyDialogController::Remember() const {
    MarkShown(raceType);
    Profile().LastRaceOrigin = ConvertUtils::ConvertToString(raceType);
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
