#include "game/debug/DebugServerUtilsDialogController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(DebugServerUtilsDialogController, uidText)
HANDLERS(DebugServerUtilsDialogController, OnClickResetLeagueRating)

void DebugServerUtilsDialogController::OnCreated() { originUid = Profile().IdRelease; }

void DebugServerUtilsDialogController::OnDisabled() {
    if (GlobalData::UserProfile) Profile().IdRelease = originUid;
    EventManager::DispatchEvent(EventTypeConstants::SOCIAL_ACCOUNT_CHANGED);
}

void DebugServerUtilsDialogController::Initialize(const std::string& player, const Ptr<RaceMemberInfo>& info) {
    uid = player;
    raceInfo = info;
    uidText->SetText(uid.empty() ? "-" : uid);
}

}  // namespace Game
