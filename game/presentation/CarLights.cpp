#include "game/presentation/CarLights.h"

#include "game/car/Car.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

FIELDS(CarLights)

void CarLights::OnCreated() {
    EventManager::AddEventListener(SettingsChangedEvent::ID, {this, &CarLights::SetParkingLightdActive});
}
void CarLights::OnDestroyed() {
    EventManager::RemoveEventListener(SettingsChangedEvent::ID, {this, &CarLights::SetParkingLightdActive});
}

void CarLights::Init(const Ptr<Car>& of) {
    car = of;
    carLightType = of->carDefaultSettings.carLightType;
    carLightMode = of->carDefaultSettings.carLightMode;
    SetParkingLightdActive();
}

void CarLights::SetParkingLightdActive() {
    Ptr<Car> of = car.Lock();
    if (!of || !of->materials.contains(CarMaterialType::lights)) return;
    auto lights = Cast<CarMaterialLights>(of->materials.at(CarMaterialType::lights));
    bool isOff = GlobalData::GameSettings && GlobalData::GameSettings->CarLightMode == CarLightSettingsMode::Off;
    lights->IsGlow = !isOff && Has(carLightType, CarLightTypes::ParkingLight) && Has(carLightMode, CarLightMode::Glow);
    lights->Apply();
}

}  // namespace Game
