#include "game/data/DataErrors.h"

#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/GameErrorEvent.h"

namespace Game {

void ShowDataError(const std::string& textKey, const std::string& parameter) {
    EventManager::DispatchEvent(GameErrorEvent(LocalizationManager::Get(textKey, parameter)));
}

}  // namespace Game
