#include "game/economy/LeagueCrateInfoDialogController.h"

#include "game/economy/CrateOpeningSlotController.h"
#include "game/rules/CrateSlotsUtils.h"

namespace Game {

FIELDS(LeagueCrateInfoDialogContext, IsCanStartOpeningProcess, IsClose, IsProcess, IsOpen, IsOtherOpening, Timer,
       FullTimerTitle, OpeningCost)
FIELDS(LeagueCrateInfoDialogController)
HANDLERS(LeagueCrateInfoDialogController, OnClickStartOpeningProcess, OnClickOpenForGold, OnClickOpen)

using Controller = LeagueCrateInfoDialogController;

void Controller::Initialize(CrateOpeningSlotController& of) {
    slot = &of;
    context = ContextOf<LeagueCrateInfoDialogContext>(Object());
    context->ShowCrate(*of.GetConfig());
    UpdateTimer();
    InvokeRepeating(&Controller::UpdateTimer, 0.5f, 0.5f);
}

void Controller::UpdateTimer() {
    if (!slot) return Close(true);  // its place was filled anew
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

void Controller::OnClickStartOpeningProcess() {
    if (slot) slot->StartOpening();
    Close(true);
}

void Controller::OnClickOpenForGold() {
    if (slot) CrateSlotsUtils::OpenForGold(slot->GetData());
    Close(true);
}

void Controller::OnClickOpen() {
    if (slot) slot->OnClickSlotOpen();
    Close(true);
}

}  // namespace Game
