#pragma once

#include "engine/ui/Label.h"
#include "game/rules/RaceData.h"
#include "game/ui/DialogController.h"

namespace Game {

// Shows by which id the backend knows a player. The profile's own id is the same again when it closes, whatever was
// tried meanwhile.
class DebugServerUtilsDialogController : public DialogController {
public:
    Ref<Label> uidText;
    Ptr<RaceMemberInfo> raceInfo;
    std::string originUid, uid;

    void Initialize(const std::string& player, const Ptr<RaceMemberInfo>& info);
    void OnClickResetLeagueRating() {}  // the backend has no such request

    void OnCreated() override;
    void OnDisabled() override;
    TYPE_OF(DebugServerUtilsDialogController, DialogController)
};

}  // namespace Game
