#pragma once

#include "game/Game.h"

namespace Game {

// Accounts for developers, where no service is: one of the platform's game services and one of the second provider. The
// profile shows their buttons then, and the log what they are asked.
class TestAccounts {
public:
    static void Switch();  // on: signs in to both, the first one first, as the second lives by it
    static bool IsOn();
    static void AskAboutAPlayer();  // the second provider, of somebody else
};

}  // namespace Game
