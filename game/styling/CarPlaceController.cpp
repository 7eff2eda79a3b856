#include "game/styling/CarPlaceController.h"

namespace Game {

FIELDS(CarPlaceController)

void CarPlaceController::CreateCarSynchronously(const Ptr<CarData>& car) {
    if (car) place.Spawn(car, {.carLightType = CarLightTypes::None, .defaultSteerAngle = 0}, Object(), car->Model);
}

void CarPlaceController::RefreshVinyls() {
    Car()->CreateVinyls();
    Car()->ApplyVinyls(false);
}

void CarPlaceController::OnDestroyed() {
    Clear();
    Singleton::OnDestroyed();
}

}  // namespace Game
