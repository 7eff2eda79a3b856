#include "game/hub/MapMenuCarPlaceController.h"

namespace Game {

FIELDS(MapMenuCarPlaceController)

void MapMenuCarPlaceController::SpawnCar(const Ptr<CarData>& car) {
    constexpr int FlareAndGlow = static_cast<int>(CarLightMode::LensFlare) | static_cast<int>(CarLightMode::Glow);
    place.Spawn(
        car,
        {.carLightMode = static_cast<CarLightMode>(FlareAndGlow), .multiplerLightF = 0.5f, .multiplerLightR = 0.3f},
        Object(), "CareerPlayerCar");
}

}  // namespace Game
