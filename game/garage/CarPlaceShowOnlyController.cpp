#include "game/garage/CarPlaceShowOnlyController.h"

#include <utility>

#include "game/car/GarageCarWheelsController.h"
#include "game/garage/GarageCarChangedCutsceneController.h"

namespace Game {

FIELDS(CarPlaceShowOnlyController)

void CarPlaceShowOnlyController::CreateCarSynchronously(const Ptr<CarData>& car) {
    auto* cutscene = Find<GarageCarChangedCutsceneController>();
    if (cutscene) cutscene->StopAllTasks();  // it moves the car that goes
    place.Spawn(car, {.carLightType = CarLightTypes::None, .multiplerLightR = 0.75f, .defaultSteerAngle = 25}, Object(),
                "Car");
    bool isOther = std::exchange(model, car->Model) != car->Model;
    if (cutscene && isOther) cutscene->Play(Car());
}

void CarPlaceShowOnlyController::SetMotor(bool on) {
    if (Car()) Car()->SetEngine(on);
}

void CarPlaceShowOnlyController::SetSteering(float degrees) {
    if (Car()) Car()->sceneObject->Get<GarageCarWheelsController>().steerAngle = degrees;
}

void CarPlaceShowOnlyController::Clean() {
    if (auto* cutscene = Find<GarageCarChangedCutsceneController>()) cutscene->StopAllTasks();
    place.Clean();
    model.clear();
}
void CarPlaceShowOnlyController::OnDisabled() { Clean(); }

}  // namespace Game
