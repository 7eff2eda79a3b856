#include "game/presentation/CareerCameraTrigger.h"

#include "engine/physics/Collider.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"

namespace Game {

FIELDS(CareerCameraTrigger, cameraSetting)
FIELDS(CareerCarCollider)

void CareerCarCollider::OnContactEnter(const Contact& contact) {
    auto* trigger = contact.other.Find<CareerCameraTrigger>();
    if (!trigger) return;
    Console::Log("[CareerCarCollider] " + trigger->cameraSetting);
    EventManager::DispatchEvent(CameraChangeSettingEvent(trigger->cameraSetting));
}

}  // namespace Game
