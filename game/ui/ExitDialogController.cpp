#include "game/ui/ExitDialogController.h"

#include <utility>

#include "engine/scene/Loop.h"
#include "game/frame/Storage.h"

namespace Game {

FIELDS(ExitDialogController)
HANDLERS(ExitDialogController, OnExitBtnHandler, OnCancelBtnHandler)

void ExitDialogController::OnExitBtnHandler() {
    // Nobody would see why it can't be written. Who has read it may leave without.
    if (!GlobalData::SaveProfile() && !std::exchange(isTold, true)) return;
    Loop::Quit();
}

}  // namespace Game
