#include "game/minigames/DonutsCar.h"

#include "game/car/CarLights.h"
#include "game/car/CarShadow.h"
#include "game/frame/Layers.h"
#include "game/minigames/CarNoddingDonuts.h"
#include "game/minigames/DonutsCarAudioController.h"
#include "game/minigames/DonutsCarControl.h"

namespace Game {

void DonutsCar::Compile() {
    Build(0, Layers::CARS, true);
    auto& control = sceneObject->Add<DonutsCarControl>();
    auto& wheels = sceneObject->Add<DonutsCarWheelsController>();
    controlComp = control;
    carWheelsController = wheels;
    sceneObject->Add<DonutsCarAudioController>().Init(control);
    sceneObject->Add<CarLights>().Init(Self());
    control.Init(Self());
    wheels.Init(Self());
    CarShadow::AddTo(Self());
    sceneObject->Add<CarNoddingDonuts>().Init(Self());
}

}  // namespace Game
