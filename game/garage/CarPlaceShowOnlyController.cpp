#include "game/garage/CarPlaceShowOnlyController.h"

#include <utility>

#include "game/car/GarageCarWheelsController.h"
#include "game/garage/GarageCarChangedCutsceneController.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(CarPlaceShowOnlyController)

static constexpr const char* Idle = "V8A_idle";

void CarPlaceShowOnlyController::CreateCarSynchronously(const Ptr<CarData>& car) {
    auto* cutscene = Find<GarageCarChangedCutsceneController>();
    if (cutscene) cutscene->StopAllTasks();  // it moves the car that goes
    place.Spawn(car, {}, Object(), "Car");
    bool isOther = std::exchange(model, car->Model) != car->Model;
    if (cutscene && isOther) cutscene->Play(Car());
}

void CarPlaceShowOnlyController::SetMotor(bool on) {
    auto& audio = *AudioController::Instance();
    if (on)
        audio.StartPlay(true, Idle, true, 0.5f);
    else
        audio.StopPlay(Idle);
    if (Car()) Car()->SetEngine(on);
}

void CarPlaceShowOnlyController::SetSteering(float degrees) {
    if (Car()) Car()->sceneObject->Get<GarageCarWheelsController>().steerAngle = degrees;
}

void CarPlaceShowOnlyController::OnDisabled() {
    if (AudioController::IsInstantiated()) AudioController::Instance()->StopPlay(Idle);
    place.Clean();
    model.clear();
}

}  // namespace Game
