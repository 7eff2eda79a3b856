#include "game/hub/WayBackToRaces.h"

#include <utility>

#include "game/frame/EventManager.h"

namespace Game {

FIELDS(WayBackToRaces)

void WayBackToRaces::OnCreated() {
    Singleton::OnCreated();
    EventManager::AddEventListener(EventTypeConstants::MAP_KEEP_TAB_OPEN, {this, &WayBackToRaces::OnKeepTabOpen});
}
void WayBackToRaces::OnDestroyed() {
    EventManager::RemoveEventListener(EventTypeConstants::MAP_KEEP_TAB_OPEN, {this, &WayBackToRaces::OnKeepTabOpen});
    Singleton::OnDestroyed();
}

bool WayBackToRaces::Take() { return IsInstantiated() && std::exchange(Instance()->isWanted, false); }

}  // namespace Game
