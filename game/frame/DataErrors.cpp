#include "game/frame/DataErrors.h"

#include "game/frame/EventManager.h"
#include "game/frame/GameErrorEvent.h"
#include "game/frame/LocalizationManager.h"

namespace Game {

void ShowDataError(const std::string& textKey, const std::string& parameter) {
    std::string text =
        parameter.empty() ? LocalizationManager::Get(textKey) : LocalizationManager::Get(textKey, parameter);
    EventManager::DispatchEvent(GameErrorEvent(text));
}

}  // namespace Game
