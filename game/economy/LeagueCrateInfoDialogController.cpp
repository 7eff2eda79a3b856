#include "game/economy/LeagueCrateInfoDialogController.h"

#include "game/economy/CrateOpeningSlotController.h"
#include "game/rules/CrateSlotsUtils.h"

namespace Game {

FIELDS(LeagueCrateInfoDialogContext, IsCanStartOpeningProcess, IsClose, IsProcess, IsOpen, IsOtherOpening, Timer,
       FullTimerTitle, OpeningCost)
FIELDS(LeagueCrateInfoDialogController)
HANDLERS(LeagueCrateInfoDialogController, OnClickStartOpeningProcess, OnClickOpenForGold, OnClickOpen)

void LeagueCrateInfoDialogController::Initialize(CrateOpeningSlotController& of) {
    slot = &of;
    crate = of.GetData();
    context = ContextOf<LeagueCrateInfoDialogContext>(Object());
    context->ShowCrate(*of.GetConfig());
    UpdateTimer();
    InvokeRepeating(&LeagueCrateInfoDialogController::UpdateTimer, 0.5f, 0.5f);
}

bool LeagueCrateInfoDialogController::IsThere() const { return slot && slot->GetData() == crate; }

void LeagueCrateInfoDialogController::UpdateTimer() {
    if (!IsThere()) return Close(true);
    context->ShowTotal(*slot->GetConfig());
    const CrateOpeningSlotContext& shown = *slot->GetContext();
    context->IsClose = shown.IsClose;
    context->IsProcess = shown.IsProcess;
    context->IsOpen = shown.IsOpen;
    context->IsCanStartOpeningProcess = shown.IsClose && shown.IsCanStartOpeningProcess;
    context->IsOtherOpening = shown.IsClose && !shown.IsCanStartOpeningProcess;
    context->Timer = shown.Timer;
    context->FullTimerTitle = shown.FullTimerTitle;
    context->OpeningCost = shown.OpeningCost;
}

void LeagueCrateInfoDialogController::OnClickStartOpeningProcess() {
    if (IsThere()) slot->StartOpening();
    Close(true);
}

void LeagueCrateInfoDialogController::OnClickOpenForGold() {
    if (IsThere()) CrateSlotsUtils::OpenForGold(slot->GetData(), context->OpeningCost);
    Close(true);
}

void LeagueCrateInfoDialogController::OnClickOpen() {
    if (IsThere()) slot->OnClickSlotOpen();
    Close(true);
}

}  // namespace Game
