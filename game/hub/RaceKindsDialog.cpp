#include "game/hub/RaceKindsDialog.h"

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/Extensions.h"
#include "game/race/RaceStarter.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/SponsoredMissions.h"

namespace Game {

FIELDS(SelectRaceDialogContext, Items, LossCups, Chosen, CanStart, PrizeSilver, PrizeCups, PrizeCarXp, RaceIcon,
       RaceTypeDesc, LeagueTitle, LeagueRating, CurrentProgress, LeaguePrizeCup, LeaguePrizeSilver, LeaguePrizeFlag,
       IsDebug, SeasonTitle, SeasonTimer, SeasonProgress, CountChallengeMarker, IsShowChallengeMarker,
       CountTournamentMarker, IsShowTournamentMarker)
FIELDS(RaceKindsDialog)
HANDLERS(RaceKindsDialog, OnClickDebugRefreshMissionsSponsored)

void RaceKindsDialog::OnCreated() {
    context = ContextOf<SelectRaceDialogContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    if (!RaceStarter::IsRunning()) SeriesUtils::Validate();  // a race that begins may still be won
    SponsoredMissions::Refresh(Profile());
    for (RaceOrigin kind : Kinds()) {
        auto button = New<RaceTypeButtonItemContext>();
        button->OnSelect = [this](RaceOrigin chosen) { OnSelect(chosen); };
        button->actionUpdateButtons = [this] { UpdateButtonsRace(); };
        button->Initialize(kind);
        context->Items.Add(button);
    }
}

void RaceKindsDialog::OnEnabled() { InvokeRepeating(&RaceKindsDialog::UpdateTimer, 0, 1); }
void RaceKindsDialog::OnDisabled() { CancelInvoke(); }

void RaceKindsDialog::UpdateButtonsRace() {
    SponsoredMissions::Refresh(Profile());
    for (auto& button : context->Items) button->UpdateContext();
}

void RaceKindsDialog::OnClickDebugRefreshMissionsSponsored() {
    if (!GlobalData::IsDebug) return;
    Profile().MissionsSponsored.clear();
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

void RaceKindsDialog::MarkShown(RaceOrigin kind) {
    List<std::string>& shown = Profile().ShownRaceOrigin;
    std::string name = ConvertUtils::ConvertToString(kind);
    if (!Extensions::Contains(shown, name)) shown.push_back(name);
}

}  // namespace Game
