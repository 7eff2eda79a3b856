#include "game/minigames/BrakeRaceCar.h"

#include "engine/physics/Collider.h"
#include "game/car/CarAudioController.h"
#include "game/car/CarLights.h"
#include "game/car/CarMaterialBarrierController.h"
#include "game/car/NitroExaust.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/CarNoddingBrake.h"
#include "game/presentation/BurnSmoke.h"
#include "game/presentation/CarShadow.h"

namespace Game {

void BrakeRaceCar::Compile() {
    Build(1, Layers::CARS, true);
    ApplyGeometryOffset();
    AddRaceComponents();
}

void BrakeRaceCar::AddRaceComponents() {
    auto& control = sceneObject->Add<BrakeRaceCarControl>();
    auto& wheels = sceneObject->Add<BrakeRaceCarWheelController>();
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
    sceneObject->Add<CarNoddingBrake>().Init(Self());
    NitroExaust::AddTo(Self());
    CarMaterialBarrierController::AddTo(Self());
    BurnSmoke::AddTo(*this);
    // It pushes what lies loose.
    if (CarElement* form = FindElement(CarElementType::collider))
        if (auto* collider = form->sceneObject->Find<Collider>()) collider->isTrigger = false;
}

}  // namespace Game
