#include "game/car/RaceCar.h"

#include "engine/physics/RigidBody.h"
#include "game/frame/Layers.h"

namespace Game {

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
