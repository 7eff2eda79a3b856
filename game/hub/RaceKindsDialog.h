#pragma once

#include "game/hub/SelectRaceDialogContext.h"
#include "game/ui/DialogController.h"

namespace Game {

// A dialog with a button for each kind of race.
class RaceKindsDialog : public DialogController {
public:
    void UpdateButtonsRace();                     // missions may have changed
    void OnClickDebugRefreshMissionsSponsored();  // draws all of them anew
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(RaceKindsDialog, DialogController)

protected:
    virtual List<RaceOrigin> Kinds() const { return {}; }
    virtual void OnSelect(RaceOrigin) {}
    virtual void UpdateTimer();
    static void MarkShown(RaceOrigin kind);  // it is new no longer
    Ptr<SelectRaceDialogContext> context;
};

}  // namespace Game
