#include "game/minigames/BrakeRaceCar.h"

#include "engine/physics/Collider.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/CarNoddingBrake.h"

namespace Game {

void BrakeRaceCar::Compile() {
    Build(1, Layers::CARS, true);
    ApplyGeometryOffset();
    AddRaceComponents();
}

void BrakeRaceCar::AddRaceComponents() {
    auto& control = sceneObject->Add<BrakeRaceCarControl>();
    auto& wheels = sceneObject->Add<BrakeRaceCarWheelController>();
    AddPlayersParts(control, wheels);
    sceneObject->Add<CarNoddingBrake>().Init(Self());
    // It pushes what lies loose.
    if (CarElement* form = FindElement(CarElementType::collider))
        if (auto* collider = form->sceneObject->Find<Collider>()) collider->isTrigger = false;
}

}  // namespace Game
