#pragma once

#include "engine/core/AnimationCurve.h"
#include "game/car/GarageCar.h"

namespace Game {

// How a car comes to stand in the garage, over seconds. The last key of the first curve is the end of it all.
struct CarCutsceneMenuGarageConfigAsset {
    AnimationCurve carYMoveCurve, carBodyYMoveCurve;          // metres up: the whole car, and its body on the wheels
    AnimationCurve carBodyXRotateCurve, carBodyZRotateCurve;  // degrees
    TYPE(CarCutsceneMenuGarageConfigAsset)
};

// Sets a car that has just been brought into the garage down on its wheels.
class GarageCarChangedCutsceneController : public Component {
public:
    std::string asset = "Cameras/CarChanged";
    void Play(const Ptr<GarageCar>& car);
    TYPE_OF(GarageCarChangedCutsceneController, Component)

private:
    Task<> Animation(Ptr<GarageCar> car);
};

}  // namespace Game
