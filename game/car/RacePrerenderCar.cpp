#include "game/car/RacePrerenderCar.h"

#include "game/car/CarLights.h"
#include "game/car/CarShadow.h"
#include "game/car/PrerenderCarWheelsController.h"
#include "game/frame/Layers.h"

namespace Game {

void RacePrerenderCar::Compile() {
    Build(0, Layers::CARS, true);
    auto& wheels = sceneObject->Add<PrerenderCarWheelsController>();
    carWheelsController = wheels;
    sceneObject->Add<CarLights>().Init(Self());
    wheels.Init(Self());
    CarShadow::AddTo(Self());
}

}  // namespace Game
