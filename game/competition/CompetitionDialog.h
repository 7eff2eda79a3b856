#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Dialogs that lead on to each other, above the hub. All close together on the way back to it.
class CompetitionDialog : public DialogController {
public:
    void OnClickToMap();
    void OnEnabled() override;
    TYPE_OF(CompetitionDialog, DialogController)
};

}  // namespace Game
