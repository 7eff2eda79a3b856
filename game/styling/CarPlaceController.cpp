#include "game/styling/CarPlaceController.h"

#include "game/presentation/CarVinyl.h"

namespace Game {

FIELDS(CarPlaceController)

void CarPlaceController::CreateCarSynchronously(const Ptr<CarData>& car) {
    if (car) place.Spawn(car, {.carLightType = CarLightTypes::None, .defaultSteerAngle = 0}, Object(), car->Model);
}

void CarPlaceController::RefreshVinyls() {
    Car()->CreateVinyls();
    Car()->ApplyVinyls(false);
}

void CarPlaceController::AddVinyl(const Ptr<VinylItem>& vinyl) { Car()->vinyls.push_back(New<CarVinyl>(vinyl)); }
void CarPlaceController::RemoveVinyl(const VinylItem& vinyl) {
    std::erase_if(Car()->vinyls, [&](auto& worn) { return worn->Vinyl.Get() == &vinyl; });
}

void CarPlaceController::OnDestroyed() {
    Clear();
    Singleton::OnDestroyed();
}

}  // namespace Game
