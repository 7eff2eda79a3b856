#include "game/online/RateMeController.h"

#include "game/online/GameSocialAccountUtils.h"

namespace Game {

FIELDS(RateMeController)
HANDLERS(RateMeController, OkHandler)

void RateMeController::OkHandler() {
    GameSocialAccountUtils::OpenGameStorePage();
    Close(false);
}

}  // namespace Game
