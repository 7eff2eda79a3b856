#include "game/car/PlayerCar.h"

#include "game/car/CarCollider.h"
#include "game/car/CarInput.h"
#include "game/car/CarNodding.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"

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
    inputComp = input;
    AddPlayersParts(control, wheels);
    input.Init(Self());
    sceneObject->Add<CarNodding>().Init(Self());
    AddSideColliders<PlayerCarCollider>();
}

}  // namespace Game
