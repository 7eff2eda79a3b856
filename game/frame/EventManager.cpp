#include "game/frame/EventManager.h"

namespace Game {

EventManager& EventManager::Instance() {
    static EventManager bus;
    return bus;
}

}  // namespace Game
