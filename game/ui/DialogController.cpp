#include "game/ui/DialogController.h"

#include "engine/ui/Afterimage.h"

namespace Game {

FIELDS(DialogController)
HANDLERS(DialogController, Close, Terminate)

void DialogController::Close(bool result) {
    isOpened = false;
    Result = result;
    if (!IsAlive()) return;
    Afterimage::Leave(Object());
    // Hidden at once, so that whatever listens for that hears it inside this call and not at the end of the frame,
    // when the next dialog may be open already.
    Object().SetActive(false);
    Object().Destroy();
}

namespace {
Task<> WaitFor(Hold<DialogController> dialog) {
    co_await Until([&] { return !dialog->IsOpened(); });
}
}  // namespace

Task<> DialogController::Wait() { return WaitFor(this); }

}  // namespace Game
