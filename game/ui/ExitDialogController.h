#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Leaves the game, once the profile is written.
class ExitDialogController : public DialogController {
public:
    void OnExitBtnHandler();
    void OnCancelBtnHandler() { Close(false); }
    TYPE_OF(ExitDialogController, DialogController)

private:
    bool isTold = false;  // that the profile can't be written
};

}  // namespace Game
