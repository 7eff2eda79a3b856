#pragma once

#include <string>

#include "engine/draw/Camera.h"
#include "game/camera/RaceCameraConfigAsset.h"
#include "game/car/CarPlace.h"
#include "game/car/GarageCar.h"
#include "game/frame/Singleton.h"

namespace Game {

// How a car drives off, over seconds; the last key of its way is the end of it all.
struct CarCutsceneMenuAutoraceItem {
    AnimationCurve carMoveCurve;     // metres ahead
    AnimationCurve carYRotateCurve;  // degrees, like all below
    AnimationCurve carBodyXRotateCurve, carBodyZRotateCurve;
    AnimationCurve carWheelSteeringCurve;
    AnimationCurve smokeCurve;  // 1: its tyres smoke
    TYPE(CarCutsceneMenuAutoraceItem)
};

struct CutsceneMenuAutoraceConfigAsset {
    CarCutsceneMenuAutoraceItem carWin, carLoose;
    CameraCutsceneItem camera;  // stands at the place, looks at the car
    TYPE(CutsceneMenuAutoraceConfigAsset)
};

// Where a car leaves for a race without its driver, and comes to tell how it went.
class AutoraceCutsceneController : public Singleton<AutoraceCutsceneController> {
public:
    std::string asset = "Cameras/Autorace";
    Ref<Camera> camera;

    void SpawnCar(const Ptr<CarData>& car);
    Task<> Animate(bool isWin);
    void ClearIdleAnimation() { StopAllTasks(); }  // stops it where it is

    void OnDisabled() override;
    TYPE_OF(AutoraceCutsceneController, Component)

private:
    void Pose(const CarCutsceneMenuAutoraceItem& curves, float time);
    void Look(const CameraCutsceneItem& key) const;
    void Sway(bool on) const;
    CutsceneMenuAutoraceConfigAsset curves;
    CarPlace<GarageCar> place;
    Ref<SceneObject> tyres;  // their smoke
};

}  // namespace Game
