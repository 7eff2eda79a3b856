#include "game/data/DataErrors.h"

#include "engine/core/Log.h"

namespace Game {

void ShowDataError(const std::string& textKey, const std::string& parameter) {
    Engine::Log::Error(parameter.empty() ? textKey : textKey + ": " + parameter);
}

}  // namespace Game
