#include "game/car/CarShadowCaster.h"

#include "game/car/Car.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(CarShadowCaster)

namespace {
std::vector<CarShadowCaster*> casters;
}

const std::vector<CarShadowCaster*>& CarShadowCaster::Running() { return casters; }

void CarShadowCaster::Init(const Ptr<Car>& car) {
    Object().layer = Layers::SHADOW_CASTER;
    form = car->FindElement(CarElementType::shadowCaster)->sceneObject->Find<MeshRenderer>();
    SetShadowActive();
}

void CarShadowCaster::SetShadowActive() {
    auto& settings = GlobalData::GameSettings;
    Object().SetActive(form && settings && settings->CarShadowMode == CarShadowSettingsMode::Best);
}

void CarShadowCaster::OnCreated() {
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &CarShadowCaster::SetShadowActive);
}
void CarShadowCaster::OnEnabled() { casters.push_back(this); }
void CarShadowCaster::OnDisabled() { std::erase(casters, this); }

}  // namespace Game
