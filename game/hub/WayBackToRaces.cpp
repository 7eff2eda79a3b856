#include "game/hub/WayBackToRaces.h"

#include <utility>

#include "game/frame/EventManager.h"

namespace Game {

FIELDS(WayBackToRaces)

void WayBackToRaces::OnCreated() {
    Singleton::OnCreated();
    Listen(EventManager::Instance(), EventTypeConstants::MAP_KEEP_TAB_OPEN, &WayBackToRaces::OnKeepTabOpen);
}

bool WayBackToRaces::Take() { return IsInstantiated() && std::exchange(Instance()->isWanted, false); }

}  // namespace Game
