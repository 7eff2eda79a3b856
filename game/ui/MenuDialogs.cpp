#include "game/ui/MenuDialogs.h"

#include "game/frame/LocalizationManager.h"
#include "game/ui/MessageDialogController.h"
#include "game/ui/UiController.h"

namespace Game::MenuDialogs {

void Tell(const std::string& textKey) {
    UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(
        LocalizationManager::Get(textKey));
}

}  // namespace Game::MenuDialogs
