#include "game/car/PlayerCar.h"

#include "engine/physics/RigidBody.h"
#include "game/car/CarAudioController.h"
#include "game/car/CarCollider.h"
#include "game/car/CarInput.h"
#include "game/car/CarLights.h"
#include "game/car/CarMaterialBarrierController.h"
#include "game/car/CarNodding.h"
#include "game/car/NitroExaust.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"
#include "game/presentation/BurnSmoke.h"
#include "game/presentation/CarShadow.h"

namespace Game {

void PlayerCar::Compile() {
    Build(1, Layers::CARS, true);
    ApplyGeometryOffset();
    AddRaceComponents();
}

void PlayerCar::AddRaceComponents() {
    auto& control = sceneObject->Add<PlayerCarControl>();
    auto& wheels = sceneObject->Add<RaceCarWheelsController>();
    auto& input = sceneObject->Add<CarInputFlexible>();
    auto& lights = sceneObject->Add<RaceCarLights>();
    auto& audio = sceneObject->Add<CarAudioController>();
    controlComp = control;
    carWheelsController = wheels;
    inputComp = input;
    AddBody();
    control.Init(Self());
    lights.Init(Self());
    wheels.Init(Self());
    input.Init(Self());
    audio.Init(Self(), control);
    CarShadow::AddTo(Self());
    sceneObject->Add<CarNodding>().Init(Self());
    NitroExaust::AddTo(Self());
    CarMaterialBarrierController::AddTo(Self());
    BurnSmoke::AddTo(*this);
    AddSideColliders<PlayerCarCollider>();
}

}  // namespace Game
