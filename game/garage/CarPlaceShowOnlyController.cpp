#include "game/garage/CarPlaceShowOnlyController.h"

#include "game/car/CarLights.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(CarPlaceShowOnlyController)

static constexpr const char* Idle = "V8A_idle";

void CarPlaceShowOnlyController::SetMotor(bool on) {
    auto& audio = *AudioController::Instance();
    if (on)
        audio.StartPlay(true, Idle, true, 0.5f);
    else
        audio.StopPlay(Idle);
    if (!Car()) return;
    auto& lights = Car()->sceneObject->Get<CarLights>();
    lights.carLightType = on ? CarLightTypes::All : CarLightTypes::None;
    lights.SetHeadlightsActive();
    lights.SetRearlightsActive();
    lights.SetParkingLightdActive();
    lights.SetFakeLightsActive();
}

void CarPlaceShowOnlyController::SetSteering(float degrees) {
    if (Car()) Car()->sceneObject->Get<GarageCarWheelsController>().steerAngle = degrees;
}

void CarPlaceShowOnlyController::OnDisabled() {
    if (AudioController::IsInstantiated()) AudioController::Instance()->StopPlay(Idle);
    place.Clean();
}

}  // namespace Game
