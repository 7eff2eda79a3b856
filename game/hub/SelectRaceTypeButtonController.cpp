#include "game/hub/SelectRaceTypeButtonController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/ConvertUtils.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/SponsoredMissions.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(SelectRaceTypeButtonContext, IsShowMarker)
FIELDS(SelectRaceTypeButtonController)
HANDLERS(SelectRaceTypeButtonController, OnClickSelectRaceType)

// What the profile names may come from an older game.
RaceOrigin SelectRaceTypeButtonController::ChosenKind() {
    const std::string& last = Profile().LastRaceOrigin;
    for (RaceOrigin kind : RaceKinds::Where(&RaceKind::isHubChoice))
        if (ConvertUtils::ConvertToString(kind) == last) return kind;
    return RaceKinds::First;
}

void SelectRaceTypeButtonController::OnCreated() { context = ContextOf<SelectRaceTypeButtonContext>(Object()); }

void SelectRaceTypeButtonController::Listen(void (*change)(const std::string& event, const EventHandler& listener)) {
    change(EventTypeConstants::ACTIVE_RACE_MODE_CHANGED, {this, &SelectRaceTypeButtonController::Initialize});
    change(EventTypeConstants::LOCALIZATION_CHANGED, {this, &SelectRaceTypeButtonController::Initialize});
    change(EventTypeConstants::RACE_SPONSORED_MISSIONS_UPDATE, {this, &SelectRaceTypeButtonController::Initialize});
    change(EventTypeConstants::PLAYER_EXP_UPDATED, {this, &SelectRaceTypeButtonController::UpdateMarker});
    change(EventTypeConstants::LEAGUE_RATING_UPDATED, {this, &SelectRaceTypeButtonController::UpdateMarker});
}
void SelectRaceTypeButtonController::OnEnabled() {
    Listen(EventManager::AddEventListener);
    Initialize();
    InvokeRepeating(&SelectRaceTypeButtonController::UpdateTimer, 1, 1);
}
void SelectRaceTypeButtonController::OnDisabled() {
    Listen(EventManager::RemoveEventListener);
    CancelInvoke();
}

void SelectRaceTypeButtonController::Initialize() {
    SponsoredMissions::Refresh(Profile());
    context->Show(ChosenKind());
    UpdateMarker();
}

void SelectRaceTypeButtonController::UpdateTimer() {
    if (context->IsMissionOver()) return Initialize();
    context->UpdateTimer();
}

void SelectRaceTypeButtonController::UpdateMarker() {
    int level = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    auto isNew = [&](RaceOrigin kind) {
        return UserProfileExtensions::GetRaceUnlockLevel(kind) <= level && NavigationMarkers::IsKindNew(User(), kind);
    };
    context->IsShowMarker =
        context->IsUnlockedPrize || std::ranges::any_of(RaceKinds::Where(&RaceKind::isHubChoice), isNew);
}

void SelectRaceTypeButtonController::OnClickSelectRaceType() {
    UiController::Instance()->ShowDialog("SelectRaceOnly");
    UpdateMarker();
}

}  // namespace Game
