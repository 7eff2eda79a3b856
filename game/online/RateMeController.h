#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Asks the player to rate the game in its store.
class RateMeController : public DialogController {
public:
    void OkHandler();
    TYPE_OF(RateMeController, DialogController)
};

}  // namespace Game
