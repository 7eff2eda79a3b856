#include "game/ui/ExitDialogController.h"

#include "engine/scene/Loop.h"
#include "game/frame/Storage.h"

namespace Game {

FIELDS(ExitDialogController)
HANDLERS(ExitDialogController, OnExitBtnHandler, OnCancelBtnHandler)

void ExitDialogController::OnExitBtnHandler() {
    GlobalData::SaveProfile();
    Loop::Quit();
}

}  // namespace Game
