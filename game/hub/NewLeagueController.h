#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Tells the player which league he has reached, and what it brings.
class NewLeagueController : public DialogController {
public:
    void OnStart() override;
    TYPE_OF(NewLeagueController, DialogController)
};

}  // namespace Game
