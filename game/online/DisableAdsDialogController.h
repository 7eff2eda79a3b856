#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Sells a pack of the bank; whoever has bought anything sees no more ads between races.
class DisableAdsDialogController : public DialogController {
public:
    void OnBuyBtnHandler();  // the purchase arrives later
    TYPE_OF(DisableAdsDialogController, DialogController)
};

}  // namespace Game
