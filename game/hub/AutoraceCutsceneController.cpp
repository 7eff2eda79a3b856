#include "game/hub/AutoraceCutsceneController.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "game/camera/CameraIdleAnimationDefault.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/frame/MathUtils.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/AudioController.h"

namespace Game {

FIELDS(CarCutsceneMenuAutoraceItem, carMoveCurve, carYRotateCurve, carBodyXRotateCurve, carBodyZRotateCurve,
       carWheelSteeringCurve, smokeCurve)
FIELDS(CutsceneMenuAutoraceConfigAsset, carWin, carLoose, camera)
FIELDS(AutoraceCutsceneController, asset, camera)

void AutoraceCutsceneController::OnDisabled() {
    place.Clean();
    if (tyres) tyres->DestroyNow();
}

void AutoraceCutsceneController::SpawnCar(const Ptr<CarData>& car) {
    curves = ReadJsonFile<CutsceneMenuAutoraceConfigAsset>(asset);
    CarVisualSettings look = SoftLamps;
    look.carLightMode = CarLightMode::LensFlare | CarLightMode::Glow;
    place.Spawn(car, look, Object(), "AutoraceCar");
    place.Get()->SetEngine(true);
    if (!tyres) tyres = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/VFX/Tyres");
    Pose({}, 0);  // it stands there; only who wins sets off with smoking tyres
    Sway(true);
}

Task<> AutoraceCutsceneController::Animate(bool isWin) {
    const CarCutsceneMenuAutoraceItem& way = isWin ? curves.carWin : curves.carLoose;
    Sway(false);
    AudioController::Instance()->PlayResult(isWin);
    for (float time = 0; time < way.carMoveCurve.Duration(); time += Time::Delta()) {
        Pose(way, time);
        co_await NextFrame();
    }
    Pose(way, way.carMoveCurve.Duration());
    Sway(true);
    if (place.Get()) place.Get()->sceneObject->Get<GarageCarWheelsController>().drawSkidsmoke = false;
}

void AutoraceCutsceneController::Pose(const CarCutsceneMenuAutoraceItem& way, float time) {
    const Ptr<GarageCar>& car = place.Get();
    if (!car) return;
    SceneObject& shown = *car->sceneObject;
    shown.SetLocalPosition(Forward * way.carMoveCurve.Evaluate(time));
    shown.SetLocalEuler({0, way.carYRotateCurve.Evaluate(time), 0});
    if (CarElement* body = car->FindElement(CarElementType::body))
        body->sceneObject->SetLocalEuler(
            {way.carBodyXRotateCurve.Evaluate(time), 0, way.carBodyZRotateCurve.Evaluate(time)});
    auto& wheels = shown.Get<GarageCarWheelsController>();
    wheels.steerAngle = way.carWheelSteeringCurve.Evaluate(time);
    wheels.drawSkidsmoke = std::abs(way.smokeCurve.Evaluate(time) - 1) < 0.01f;
    Look(curves.camera);
}

// The camera stands still but for this, around where it looks by then.
void AutoraceCutsceneController::Sway(bool on) const {
    if (auto* sway = camera ? camera->Find<CameraIdleAnimationDefault>() : nullptr) {
        sway->SetEnabled(false);
        sway->SetEnabled(on);
    }
}

void AutoraceCutsceneController::Look(const CameraCutsceneItem& key) const {
    if (!camera) return;
    const SceneObject &own = Object(), &car = *place.Get()->sceneObject;
    SceneObject& eye = camera->Object();
    eye.SetPosition(own.Position() + own.Rotation() * key.offset);
    Vector3 goal = car.Position() + car.Rotation() * key.lookAtOffset;
    eye.SetRotation(LookRotation(goal - eye.Position()) * Euler(0, 0, key.zDelta));
    camera->fieldOfView = MathUtils::AdjustCameraFovToScreenRatio(key.fov);
}

}  // namespace Game
