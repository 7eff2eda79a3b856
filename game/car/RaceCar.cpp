#include "game/car/RaceCar.h"

#include "engine/physics/RigidBody.h"
#include "game/car/BurnSmoke.h"
#include "game/car/CarAudioController.h"
#include "game/car/CarLights.h"
#include "game/car/CarMaterialBarrierController.h"
#include "game/car/CarShadow.h"
#include "game/car/NitroExaust.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"

namespace Game {

void RaceCar::AddPlayersParts(CarControl& control, RaceCarWheelsController& wheels) {
    auto& lights = sceneObject->Add<RaceCarLights>();
    auto& audio = sceneObject->Add<CarAudioController>();
    controlComp = control;
    carWheelsController = wheels;
    AddBody();
    control.Init(Self());
    lights.Init(Self());
    wheels.Init(Self());
    audio.Init(Self(), control);
    CarShadow::AddTo(Self());
    NitroExaust::AddTo(Self());
    CarMaterialBarrierController::AddTo(Self());
    BurnSmoke::AddTo(*this);
}

void RaceCar::AddBody() {
    constexpr float Mass = 1400;
    auto& body = sceneObject->Add<RigidBody>();
    body.mass = Mass;
    body.isKinematic = true;
    body.useGravity = false;
}

void RaceCar::AddSideColliders(CarCollider& (*add)(SceneObject& side)) {
    SceneObject& container = SceneObject::Make("colliderContainer", sceneObject.Get());
    container.layer = Layers::CAR_COLLIDERS;
    for (SideTypes type : {SideTypes::Front, SideTypes::Back, SideTypes::Left, SideTypes::Right}) {
        SceneObject& side = SceneObject::Make(EnumToText(type) + "Collider", &container);
        side.layer = Layers::CAR_COLLIDERS;
        CarCollider& collider = add(side);
        collider.carSideType = type;
        collider.Init(Self());
    }
    container.SetActive(!carDefaultSettings.disableCollisionCollider);
}

}  // namespace Game
