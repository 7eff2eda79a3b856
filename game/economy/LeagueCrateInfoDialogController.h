#pragma once

#include "game/economy/CrateInfoContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class CrateOpeningSlotController;
struct CrateSlotData;

class LeagueCrateInfoDialogContext : public CrateInfoContext {
public:
    Property<bool> IsCanStartOpeningProcess;  // it waits, and no other crate is being opened
    Property<bool> IsClose, IsProcess, IsOpen, IsOtherOpening;
    Property<std::string> Timer, FullTimerTitle;
    Property<int> OpeningCost;  // gold
    TYPE_OF(LeagueCrateInfoDialogContext, CrateInfoContext)
};

// About a crate that waits in the hub: start opening it, or open it now for gold.
class LeagueCrateInfoDialogController : public DialogController {
public:
    void Initialize(CrateOpeningSlotController& slot);
    void OnClickStartOpeningProcess();
    void OnClickOpenForGold();
    void OnClickOpen();
    TYPE_OF(LeagueCrateInfoDialogController, DialogController)

private:
    void UpdateTimer();
    bool IsThere() const;
    Ptr<LeagueCrateInfoDialogContext> context;
    Ref<CrateOpeningSlotController> slot;
    Ptr<CrateSlotData> crate;
};

}  // namespace Game
