#include "game/garage/GarageCarChangedCutsceneController.h"

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"

namespace Game {

FIELDS(CarCutsceneMenuGarageConfigAsset, carYMoveCurve, carBodyYMoveCurve, carBodyXRotateCurve, carBodyZRotateCurve)
FIELDS(GarageCarChangedCutsceneController, asset)

void GarageCarChangedCutsceneController::Play(const Ptr<GarageCar>& car) {
    StopAllTasks();
    StartTask(Animation(car));
}

Task<> GarageCarChangedCutsceneController::Animation(Ptr<GarageCar> car) {
    auto curves = ReadJsonFile<CarCutsceneMenuGarageConfigAsset>(asset);
    SceneObject& whole = *car->sceneObject;
    CarElement* body = car->FindElement(CarElementType::body);
    Vector3 rest = body ? body->sceneObject->LocalPosition() : Vector3(0);
    float end = curves.carYMoveCurve.Duration();
    for (float time = 0;; time = std::min(time + Time::Delta(), end)) {
        whole.SetLocalPosition(Up * curves.carYMoveCurve.Evaluate(time));
        if (body) {
            body->sceneObject->SetLocalPosition(rest + Up * curves.carBodyYMoveCurve.Evaluate(time));
            body->sceneObject->SetLocalEuler(
                {curves.carBodyXRotateCurve.Evaluate(time), 0, curves.carBodyZRotateCurve.Evaluate(time)});
        }
        if (time >= end) break;
        co_await NextFrame();
    }
}

}  // namespace Game
