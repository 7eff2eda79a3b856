#include "game/car/GarageCar.h"

#include "engine/physics/RigidBody.h"
#include "game/car/CarLights.h"
#include "game/car/CarShadow.h"
#include "game/car/GarageCarWheelsController.h"
#include "game/car/NitroExaust.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/CarEvents.h"

namespace Game {

void GarageCar::Compile() {
    constexpr float Mass = 1400;
    Build(0, Layers::CARS, true);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    sceneObject->Add<RigidBody>().mass = Mass;
    sceneObject->Add<CarLights>().Init(Self());
    wheels.Init(Self());
    CarShadow::AddTo(Self());
    NitroExaust::AddTo(Self());
}

void GarageCar::SetLights(bool on) {
    sceneObject->Get<CarLights>().SetTypes(on ? CarLightTypes::All : CarLightTypes::None);
    Dispatch(IdleSmokeActiveEvent(on));
}

void GarageCar::SetEngine(bool on) {
    SetLights(on);
    if (on && !idle) {
        idle = sceneObject->Add<AudioSource>();
        idle->clip = ResourcesManager::Load<AudioClip>("Sounds/V8A_idle");
        idle->loop = true;
    }
    if (on)
        idle->Play();
    else if (idle)
        idle->Pause();
}

}  // namespace Game
