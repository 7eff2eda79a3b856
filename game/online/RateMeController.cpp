#include "game/online/RateMeController.h"

#include "game/online/GameSocialAccountUtils.h"
#include "game/ui/MenuDialogs.h"

namespace Game {

FIELDS(RateMeController)
HANDLERS(RateMeController, OkHandler)

void RateMeController::OkHandler() {
    bool isOpen = GameSocialAccountUtils::OpenGameStorePage();
    Close(false);
    if (!isOpen) MenuDialogs::Tell("store_closed");
}

}  // namespace Game
