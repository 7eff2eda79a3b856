#include "game/hub/SelectRaceTypeButtonController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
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

void SelectRaceTypeButtonController::OnCreated() { context = ContextOf<SelectRaceTypeButtonContext>(Object()); }

void SelectRaceTypeButtonController::OnEnabled() {
    auto& bus = EventManager::Instance();
    Listen(bus, EventTypeConstants::ACTIVE_RACE_MODE_CHANGED, &SelectRaceTypeButtonController::Initialize);
    Listen(bus, EventTypeConstants::LOCALIZATION_CHANGED, &SelectRaceTypeButtonController::Initialize);
    Listen(bus, EventTypeConstants::RACE_SPONSORED_MISSIONS_UPDATE, &SelectRaceTypeButtonController::Initialize);
    Listen(bus, EventTypeConstants::PLAYER_EXP_UPDATED, &SelectRaceTypeButtonController::UpdateMarker);
    Listen(bus, ProfileResourcesChangedEvent::ID, &SelectRaceTypeButtonController::OnResourcesUpdated);
    Initialize();
    InvokeRepeating(&SelectRaceTypeButtonController::UpdateTimer, 1, 1);
}
void SelectRaceTypeButtonController::OnDisabled() { CancelInvoke(); }

void SelectRaceTypeButtonController::Initialize() {
    SponsoredMissions::Refresh(Profile());
    context->Show(UserProfileExtensions::GetChosenRace(User()));
    UpdateMarker();
}

// League points open kinds and lock them. The button starts what it names, so it doesn't wait for their icons.
void SelectRaceTypeButtonController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId == ResourceIdConstants::LEAGUE_RATING_POINTS) Initialize();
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
